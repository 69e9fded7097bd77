import { Injectable, inject } from '@angular/core';

import { Pictures } from '../../core/device/pictures';
import { FailureNotices } from '../../core/http/failure-notices';
import { FileAddresses } from '../../core/requests/file-addresses';
import { OpenDocument } from '../../reports/open-document';
import { isPdf, isPicture } from '../fields/files/data-address';

/** Opens what is attached to a form, on a screen of the app's own. */
@Injectable({ providedIn: 'root' })
export class AttachmentViewer {
  private readonly addresses = inject(FileAddresses);
  private readonly pictures = inject(Pictures);
  private readonly documents = inject(OpenDocument);
  private readonly failures = inject(FailureNotices);
  private isAsking = false;

  /** Content as a data address. Only pictures and PDFs open: a stored form may hold any address. */
  open(uri: string): void {
    if (isPicture(uri)) this.pictures.previewImage(uri);
    else if (isPdf(uri)) void this.documents.open({ url: uri });
  }

  /** A file that lies on the server. */
  openStored(path: string): void {
    if (this.isAsking) return;
    this.isAsking = true;
    const tell = this.failures.unlessTold();
    let address: string | undefined;
    this.addresses.resolveFileURL({ paths: [path] }).subscribe({
      next: ([first]) => (address = first),
      complete: () => {
        this.isAsking = false;
        if (!address) tell('PDFPREV#LOAD#ERROR');
        else if (/\.(png|jpe?g|gif|webp)$/i.test(path)) this.pictures.previewImage(address);
        else void this.documents.open({ url: address });
      },
    });
  }
}
