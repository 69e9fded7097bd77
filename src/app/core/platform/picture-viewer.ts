import { inject, Injectable } from '@angular/core';
import { OverlaysPort } from './overlays';
import type { PictureViewerTexts } from './picture-viewer.component';

@Injectable({ providedIn: 'root' })
export class PictureViewerPort {
  private readonly overlays = inject(OverlaysPort);
  private isOpen = false;

  /** Shows one picture on the whole screen, until it is closed; a tap enlarges it. */
  async show(url: string, texts: PictureViewerTexts): Promise<void> {
    if (this.isOpen) return;
    this.isOpen = true;
    try {
      const { PictureViewerComponent } = await import('./picture-viewer.component');
      const modal = await this.overlays.modal({
        component: PictureViewerComponent,
        id: 'picture-viewer',
        cssClass: 'v-full-page',
        componentProps: { url, texts },
        htmlAttributes: { 'aria-label': texts.title },
      });
      const closed = modal.onDidDismiss();
      await modal.present();
      await closed;
    } finally {
      this.isOpen = false;
    }
  }
}
