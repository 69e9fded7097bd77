import { inject, Injectable } from '@angular/core';
import { OverlaysPort } from './overlays';

@Injectable({ providedIn: 'root' })
export class PictureViewerPort {
  private readonly overlays = inject(OverlaysPort);

  /** Shows one picture on the whole screen; a tap enlarges it. */
  async show(url: string, texts: { title: string; close: string }): Promise<void> {
    const { PictureViewerComponent } = await import('./picture-viewer.component');
    const modal = await this.overlays.modal({
      component: PictureViewerComponent,
      id: 'picture-viewer',
      cssClass: 'v-full-page',
      componentProps: { url, texts },
      htmlAttributes: { 'aria-label': texts.title },
    });
    await modal.present();
  }
}
