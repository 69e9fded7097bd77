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

/** The last try, when it may have arrived all the same. */
interface Unanswered {
  notes: DocumentNotes;
  chosen: unknown;
  /** The documents that lay there before. */
  before: string[];
  /** Once it was found. */
  docId?: string;
}

/** Sends the document of one form, which provides it, and never twice because only the answer was lost. */
@Injectable()
export class DocumentSender {
  private readonly uploads = inject(DocumentUpload);
  private readonly documents = inject(DocumentsService);
  private readonly session = inject(SessionStore);
  private readonly step = inject(WaitedStep);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private unanswered: Unanswered | undefined;

  /** Whether it has arrived; a failure has been told by then. `chosen` is what the file was made of. */
  async send(file: string, chosen: unknown, notes: DocumentNotes, patient: LinkedPatient): Promise<boolean> {
    const found = await this.step.run(this.documents.getUploadedReports(patient), 'FILEUPLOAD#MESSAGE#ERROR');
    if (!found) return false;
    const { unanswered } = this;
    const arrived = unanswered && found.reply.find((document) => isOf(unanswered, document));
    if (arrived) {
      unanswered.docId = arrived.docId;
      if (unanswered.chosen === chosen) return this.correct(unanswered, notes, patient);
      // Photos were added or removed since: the new document takes its place.
      if (!(await this.step.run(this.documents.deleteUploadedReport(arrived)))) return false;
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
    const before = found.reply.map(({ docId }) => docId);
    try {
      await firstValueFrom(this.uploads.initDocUpload(fields, file), { defaultValue: undefined });
      this.documents.noteAdded(before);
      return true;
    } catch (failure) {
      this.unanswered = isRefused(failure) ? undefined : { notes, chosen, before };
      return false;
    } finally {
      this.documents.noteChange();
    }
  }

  /** Whether the notes about a document that lies there have changed; a failure has been told by then. */
  async edit(docId: string, notes: DocumentNotes, patientId: string | undefined): Promise<boolean> {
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
  private async correct({ docId, before }: Unanswered, notes: DocumentNotes, patient: LinkedPatient): Promise<boolean> {
    const isRight = await this.edit(docId!, notes, patient.patientId);
    if (!isRight) return false;
    this.documents.noteAdded(before);
    void this.toasts.presentToast(this.translate.transform('FILEUPLOAD#MESSAGE#SUCCESS'));
    return true;
  }
}

function isOf({ notes, before, docId }: Unanswered, { docId: id, header }: UploadedDocument): boolean {
  if (docId) return docId === id;
  const { note, category, reportDate } = notes;
  const isSame = header.note === note && header.category === category && header.reportDate === reportDate;
  return isSame && !before.includes(id);
}
