import { Injectable, NgZone, inject } from '@angular/core';

/** Fetches what a mouse needs, where there is one. */
@Injectable({ providedIn: 'root' })
export class MouseSupport {
  private readonly zone = inject(NgZone);

  listen(): void {
    const found = new AbortController();
    const serve = ({ pointerType }: PointerEvent) => {
      if (pointerType !== 'mouse') return;
      found.abort();
      // Without it the strips still follow wheel and keyboard.
      import('../core/ui/mouse').then(({ serveMouse }) => serveMouse()).catch(() => undefined);
    };
    this.zone.runOutsideAngular(() => document.addEventListener('pointerover', serve, { signal: found.signal }));
  }
}
