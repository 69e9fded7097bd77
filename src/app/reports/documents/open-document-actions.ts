import { Injectable, inject } from '@angular/core';
import {
  createOutline,
  eyeOutline,
  folderOpenOutline,
  imagesOutline,
  peopleOutline,
  personRemoveOutline,
  shareSocialOutline,
  trashOutline,
} from 'ionicons/icons';

import type { Appointment } from '../../core/flows/appointment.types';
import { Steps } from '../../core/http/steps';
import { PermissionService } from '../../core/permissions/permission.service';
import { FilesPort } from '../../core/platform/files';
import { Sheets } from '../../core/ui/sheets';
import { DocumentsService } from '../../records/data/documents.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import { idOf } from '../../core/requests/record-request';
import type { UploadedDocument } from '../../records/data/records.types';
import { ActionList, type ListedAction } from '../../shared/prompts/action-list.modal';
import { OpenDocument } from '../open-document';
import { AccessCandidates } from './access-candidates';
import type { AccessRequest } from './document-pract-access.modal';
import type { UploadRequest } from './upload-document.modal';

export type DocumentList = UploadRequest['source'];

interface DocumentStep extends ListedAction {
  run: () => Promise<unknown>;
}

const PHOTO: ListedAction = { text: 'REPORTS#ACTIONSHEET#LABEL#PHOTO', icon: imagesOutline };
const FILE: ListedAction = { text: 'REPORTS#ACTIONSHEET#LABEL#FILE', icon: folderOpenOutline };

/**
 * What can be done with the family's documents, wherever they are listed. Whoever lists documents provides `Steps` and
 * this class, and listens to `DocumentsService.changed$`.
 */
@Injectable()
export class DocumentActions {
  private readonly documents = inject(DocumentsService);
  private readonly candidates = inject(AccessCandidates);
  private readonly opener = inject(OpenDocument);
  private readonly permission = inject(PermissionService);
  private readonly steps = inject(Steps);
  private readonly actions = inject(ActionList);
  private readonly sheets = inject(Sheets);
  private readonly files = inject(FilesPort);
  /** A second tap would lay a second sheet over the first. */
  private readonly taps = new Steps();

  /** The sheet of a document: delete, edit, preview, access. "DR": a doctor has sent it. */
  async open(document: UploadedDocument, patient: RecordPatient, list: DocumentList, origin?: 'DR'): Promise<void> {
    const steps = this.stepsFor(document, patient, list, origin);
    await this.taps.alone(() => this.offer('UPLDOCS#ACTIONSHEET#TITLE#ACTIONS', steps));
  }

  /** Opens several documents to the same doctors. */
  shareSeveral(documents: UploadedDocument[]): Promise<void> {
    return this.taps.alone(() => this.openSharing({ source: 'HLTREC#MANAGE', uploadedReports: documents }));
  }

  /** In the PDF viewer or, a picture, in the photo viewer. */
  preview({ url, header }: UploadedDocument, patient: RecordPatient): Promise<void> {
    return this.opener.open({ url, patientId: idOf(patient), mimeType: header.mimeType });
  }

  /** Asks for photos or a file, and sends them. */
  upload(patient: RecordPatient, list: DocumentList, appointment?: Appointment): Promise<void> {
    const heading = `REPORTS#ACTIONSHEET#LABEL#${list === 'REPORT' ? 'ACTIONSREPORT' : 'ACTIONSPRES'}`;
    return this.taps.alone(async () => {
      const { chosen, gone } = await this.actions.offer(heading, [PHOTO, FILE]);
      const kind = await chosen;
      if (!kind) return;
      // A browser opens its file chooser only with the tap.
      const file = kind === FILE ? this.files.choose('image/*,application/pdf') : undefined;
      // The form tells of a failure, which may come before it is there.
      file?.catch(() => undefined);
      await gone;
      await this.openUploadDocuments({ patient, source: list, appointment, file });
    });
  }

  private stepsFor(
    document: UploadedDocument,
    patient: RecordPatient,
    list: DocumentList,
    origin?: 'DR',
  ): DocumentStep[] {
    const isOwn = origin !== 'DR';
    const isFixed = list === 'REPORT' && this.permission.canViewOption('DISABLEDELETEOPTIONFROMREPORTTAB');
    const edit: UploadRequest = { patient, report: document, source: list };
    const rows: [shown: unknown, step: DocumentStep][] = [
      [
        isOwn && !isFixed,
        {
          text: 'UPLDOCS#ACTIONSHEET#ACTION#DELETE',
          icon: trashOutline,
          look: 'danger',
          run: () => this.deleteUploadedReport(document),
        },
      ],
      [
        isOwn,
        {
          text: 'UPLDOCS#ACTIONSHEET#ACTION#EDIT',
          icon: createOutline,
          run: () => this.openUploadDocuments(edit),
        },
      ],
      [
        true,
        {
          text: 'UPLDOCS#ACTIONSHEET#ACTION#PREVIEW',
          icon: eyeOutline,
          run: () => this.preview(document, patient),
        },
      ],
      [
        this.permission.canViewOption('RESRTRICTPRACTITIONERSHARING'),
        {
          text: 'UPLDOCS#ACTIONSHEET#ACTION#SHARE',
          icon: shareSocialOutline,
          run: () => this.manageSharing(document),
        },
      ],
    ];
    return rows.filter(([shown]) => shown).map(([, step]) => step);
  }

  private async deleteUploadedReport(document: UploadedDocument): Promise<void> {
    const isSure = await this.sheets.ask({
      title: 'UPLDOCS#ALERT#TITLE#DELETE',
      text: 'UPLDOCS#ALERT#MESSAGE#DELETE',
      yes: 'UPLDOCS#ALERT#DELETE#YES',
      no: 'UPLDOCS#ALERT#DELETE#NO',
      warns: 'DANGER',
    });
    if (isSure) await this.steps.run(this.documents.deleteUploadedReport(document));
  }

  private manageSharing(document: UploadedDocument): Promise<unknown> {
    const { note, accessRights, practAccess } = document.header;
    const marks = [practAccess, document.practAccess];
    // Who switches the sharing off in the form ends it for all, but the list of doctors stays.
    const allowed = marks.includes('N') && !marks.includes('Y') ? undefined : accessRights;
    return this.offer(note || 'UPLDOCS#ACTIONSHEET#ACTION#SHARE', [
      {
        text: 'UPLDOCS#ACTIONSHEET#SHARE#MANAGE',
        icon: peopleOutline,
        run: () => this.openSharing({ source: 'HLTREC#REPORTS', report: document }, allowed),
      },
      {
        text: 'UPLDOCS#ACTIONSHEET#SHARE#STOP',
        icon: personRemoveOutline,
        run: () => this.steps.run(this.documents.initDocShare(document, { practitioners: [] })),
      },
    ]);
  }

  private async openSharing(
    request: Omit<AccessRequest, 'practitioners'>,
    accessRights?: UploadedDocument['header']['accessRights'],
  ): Promise<void> {
    const found = await this.steps.runHere(this.candidates.mapPractRights(accessRights));
    if (!found) return;
    const { DocumentPractAccessModal } = await import('./document-pract-access.modal');
    const inputs: AccessRequest = { ...request, practitioners: found.reply };
    await this.sheets.open(DocumentPractAccessModal, inputs, { dismissible: true, waits: true });
  }

  private async openUploadDocuments(request: UploadRequest): Promise<void> {
    const { EDIT_HEADING, UploadDocumentModal } = await import('./upload-document.modal');
    const label = request.report ? EDIT_HEADING : UploadDocumentModal.dialogLabel;
    await this.sheets.open(UploadDocumentModal, request, { dismissible: true, waits: true, label });
  }

  private async offer(heading: string, steps: DocumentStep[]): Promise<unknown> {
    return (await this.actions.choose(heading, steps))?.run();
  }
}
