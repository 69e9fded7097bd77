import { Injectable, inject } from '@angular/core';
import { lastValueFrom } from 'rxjs';

import { Pictures } from '../../core/device/pictures';
import { FailureNotices } from '../../core/http/failure-notices';
import { Steps } from '../../core/http/steps';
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
  private readonly steps = new Steps();

  /** Content as a data address. Only pictures and PDFs open: a stored form may hold any address. */
  open(uri: string): void {
    if (isPicture(uri)) this.pictures.previewImage(uri);
    else if (isPdf(uri)) void this.documents.open({ url: uri });
  }

  /** A file that lies on the server. */
  async openStored(path: string): Promise<void> {
    const tell = this.failures.unlessTold();
    const request = this.addresses.resolveFileURL({ paths: [path] });
    const found = await this.steps.alone(() => lastValueFrom(request, { defaultValue: [] }));
    if (!found) return;
    const [address] = found;
    if (!address) tell('PDFPREV#LOAD#ERROR');
    else if (/\.(png|jpe?g|gif|webp)$/i.test(path)) this.pictures.previewImage(address);
    else void this.documents.open({ url: address });
  }
}
