import { inject, Injectable, Injector } from '@angular/core';

@Injectable({ providedIn: 'root' })
export class PictureViewerPort {
  private readonly injector = inject(Injector);

  /** Shows one picture on the whole screen; a tap enlarges it. */
  async show(url: string, texts: { title: string; close: string }): Promise<void> {
    const [{ ModalController }, { PictureViewerComponent }] = await Promise.all([
      import('@ionic/angular/modal-controller'),
      import('./picture-viewer.component'),
    ]);
    const modal = await this.injector.get(ModalController).create({
      component: PictureViewerComponent,
      id: 'picture-viewer',
      cssClass: 'v-full-page',
      componentProps: { url, texts },
      htmlAttributes: { 'aria-label': texts.title },
    });
    await modal.present();
  }
}
