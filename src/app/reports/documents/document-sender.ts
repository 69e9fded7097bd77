import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { DocumentUpload } from '../../core/device/document-upload';
import { isRefused } from '../../core/http/failure';
import { WaitedStep } from '../../core/http/steps';
import type { LinkedPatient } from '../../core/session/session.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { DocumentsService } from '../../records/data/documents.service';
import type { UploadedDocument } from '../../records/data/records.types';

interface Fields {
  note: string;
  category: string;
  reportDate: string;
  [field: string]: unknown;
}

/** Sends the document of one form, which provides it, and never twice because only the answer was lost. */
@Injectable()
export class DocumentSender {
  private readonly uploads = inject(DocumentUpload);
  private readonly documents = inject(DocumentsService);
  private readonly step = inject(WaitedStep);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private known: Set<string> | undefined;
  private unanswered: { fields: Fields; chosen: unknown } | undefined;

  /** Notes what lies there already. */
  begin(patient: LinkedPatient): void {
    this.documents
      .getUploadedReports(patient)
      .subscribe((documents) => (this.known = new Set(documents.map(({ docId }) => docId))));
  }

  /** Whether it has arrived; a failure has been told by then. `chosen` is what the file was made of. */
  async send(file: string, chosen: unknown, fields: Fields, patient: LinkedPatient): Promise<boolean> {
    const { known, unanswered } = this;
    if (known && unanswered && unanswered.chosen === chosen && isSame(unanswered.fields, fields)) {
      const found = await this.step.run(this.documents.getUploadedReports(patient));
      if (!found) return false;
      if (found.reply.some(({ docId, header }) => !known.has(docId) && isSame(header, fields))) {
        void this.toasts.presentToast(this.translate.transform('FILEUPLOAD#MESSAGE#SUCCESS'));
        return true;
      }
    }
    try {
      await firstValueFrom(this.uploads.initDocUpload(fields, file), { defaultValue: undefined });
      return true;
    } catch (failure) {
      this.unanswered = isRefused(failure) ? undefined : { fields, chosen };
      return false;
    }
  }
}

function isSame(a: Fields | UploadedDocument['header'], b: Fields): boolean {
  return a.note === b.note && a.category === b.category && a.reportDate === b.reportDate;
}
