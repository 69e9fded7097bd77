import { DOCUMENT, DestroyRef, Injectable, inject } from '@angular/core';

/** Enter and Space click a segment's button, as they do any other. Ionic only moves the mark, and the page wouldn't follow. */
@Injectable({ providedIn: 'root' })
export class SegmentKeys {
  private readonly document = inject(DOCUMENT);
  private readonly destroyed = inject(DestroyRef);

  listen(): void {
    const press = (event: KeyboardEvent) => {
      const { key, target } = event;
      if ((key !== 'Enter' && key !== ' ') || (target as Element).localName !== 'ion-segment-button') return;
      event.preventDefault();
      event.stopPropagation();
      (target as HTMLElement).click();
    };
    this.document.addEventListener('keydown', press, true);
    this.destroyed.onDestroy(() => this.document.removeEventListener('keydown', press, true));
  }
}
