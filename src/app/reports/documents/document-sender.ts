import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { DocumentUpload } from '../../core/device/document-upload';
import { isRefused } from '../../core/http/failure';
import { WaitedStep } from '../../core/http/steps';
import type { PractitionerAccessList } from '../../core/master/master.types';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient } from '../../core/session/session.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { DocumentsService } from '../../records/data/documents.service';
import type { DocumentUpdate, UploadedDocument } from '../../records/data/records.types';

/** What the form notes about a document, as the server takes it. */
export type DocumentNotes = Pick<DocumentUpdate, 'practAccess' | 'apptRefno' | 'facilityId'> &
  Record<'note' | 'category' | 'reportDate', string> & { accessRights: PractitionerAccessList };

/** Sends the document of one form, which provides it, and never twice because only the answer was lost. */
@Injectable()
export class DocumentSender {
  private readonly uploads = inject(DocumentUpload);
  private readonly documents = inject(DocumentsService);
  private readonly session = inject(SessionStore);
  private readonly step = inject(WaitedStep);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private known: Set<string> | undefined;
  /** With `docId` once it was found to have arrived. */
  private unanswered: { notes: DocumentNotes; chosen: unknown; docId?: string } | undefined;

  /** Notes what lies there already. */
  begin(patient: LinkedPatient): void {
    this.documents
      .getUploadedReports(patient)
      .subscribe((documents) => (this.known = new Set(documents.map(({ docId }) => docId))));
  }

  /** Whether it has arrived; a failure has been told by then. `chosen` is what the file was made of. */
  async send(file: string, chosen: unknown, notes: DocumentNotes, patient: LinkedPatient): Promise<boolean> {
    const { known, unanswered } = this;
    if (known && unanswered && unanswered.chosen === chosen) {
      if (!unanswered.docId) {
        const found = await this.step.run(this.documents.getUploadedReports(patient));
        if (!found) return false;
        const arrived = ({ docId, header }: UploadedDocument) => !known.has(docId) && isSame(header, unanswered.notes);
        unanswered.docId = found.reply.find(arrived)?.docId;
      }
      if (unanswered.docId) return this.correct(unanswered.docId, notes, patient);
    }
    const fields = {
      ...notes,
      filename: 'random.pdf',
      personId: this.session.getPersonId(),
      relativePersonId: patient.personid,
      patientId: patient.patientId,
      reporter: '',
      title: '',
      orderedBy: this.session.getPersonName(),
    };
    try {
      await firstValueFrom(this.uploads.initDocUpload(fields, file), { defaultValue: undefined });
      return true;
    } catch (failure) {
      this.unanswered = isRefused(failure) ? undefined : { notes, chosen };
      return false;
    }
  }

  /** Whether the notes about a document that lies there have changed; a failure has been told by then. */
  async edit(docId: string, notes: DocumentNotes, { patientId }: LinkedPatient): Promise<boolean> {
    const { note, category, reportDate, accessRights, ...more } = notes;
    const personId = this.session.getPersonId();
    const orderedBy = this.session.getPersonName() ?? undefined;
    const update: DocumentUpdate = {
      docId,
      docType: category,
      header: { txnType: 'PERSON', personId, patientId, reportDate, category, note, accessRights, orderedBy },
      personId,
      ...more,
    };
    return !!(await this.step.run(this.documents.initDocEdit(update)));
  }

  /** By now the form may say something else, such as who may see the document. */
  private async correct(docId: string, notes: DocumentNotes, patient: LinkedPatient): Promise<boolean> {
    const isRight = await this.edit(docId, notes, patient);
    if (isRight) void this.toasts.presentToast(this.translate.transform('FILEUPLOAD#MESSAGE#SUCCESS'));
    return isRight;
  }
}

function isSame(header: UploadedDocument['header'], { note, category, reportDate }: DocumentNotes): boolean {
  return header.note === note && header.category === category && header.reportDate === reportDate;
}
