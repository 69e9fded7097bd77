import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { Pictures } from '../../core/device/pictures';
import { FailureNotices } from '../../core/http/failure-notices';
import { FileAddresses } from '../../records/data/file-addresses';
import { isPdf, isPicture } from '../fields/files/data-address';

/** Opens what is attached to a form, on a screen of the app's own. */
@Injectable({ providedIn: 'root' })
export class AttachmentViewer {
  private readonly addresses = inject(FileAddresses);
  private readonly pictures = inject(Pictures);
  private readonly navigation = inject(NavController);
  private readonly failures = inject(FailureNotices);
  private isAsking = false;

  /** Content as a data address. Only pictures and PDFs open: a stored form may hold any address. */
  open(uri: string): void {
    if (isPicture(uri)) this.pictures.previewImage(uri);
    else if (isPdf(uri)) this.openDocument(uri);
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
        else this.openDocument(address);
      },
    });
  }

  private openDocument(url: string): void {
    this.addresses.setPdfPreviewDetails({ url });
    void this.navigation.navigateForward('/pdf-viewer');
  }
}
