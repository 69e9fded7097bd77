import { Injectable } from '@angular/core';

import type { Appointment } from '../../core/flows/appointment.types';
import type { RecordPatient } from '../../records/data/record-patients';
import type { UploadedDocument } from '../../records/data/records.types';

/** "PRE": prescriptions; each list has its own kinds of document. */
export type DocumentList = 'REPORT' | 'PRE';

/**
 * What can be done with the family's documents, wherever they are listed. Each step answers true when the list has to
 * be loaded again. Whoever lists documents provides `Steps` and this class.
 */
@Injectable()
export class DocumentActions {
  /** The sheet of a document: delete, edit, preview, access. "DR": a doctor has sent it. */
  async open(
    _document: UploadedDocument,
    _patient: RecordPatient,
    _list: DocumentList,
    _origin?: 'DR',
  ): Promise<boolean> {
    return false;
  }

  /** Opens several documents to the same doctors. */
  async shareSeveral(_documents: UploadedDocument[]): Promise<boolean> {
    return false;
  }

  /** In the PDF viewer or, a picture, in the photo viewer. */
  async preview(_document: UploadedDocument, _patient: RecordPatient): Promise<void> {}

  /** Asks for photos or a file, and sends them. */
  async upload(_patient: RecordPatient, _list: DocumentList, _appointment?: Appointment): Promise<boolean> {
    return false;
  }
}
