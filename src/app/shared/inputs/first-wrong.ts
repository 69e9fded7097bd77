import { ElementRef, Injector, afterNextRender, inject } from '@angular/core';

import { scrollBehavior } from '../../core/ui/centre-in';
import { ERROR_ID } from './error-ids';

/** Of a form that can't be sent yet: brings the first field with a message into view, and the focus into it. */
export function firstWrong(): () => void {
  const injector = inject(Injector);
  const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  const reveal = () => {
    const field = host.querySelector<HTMLElement>(`[aria-describedby^='${ERROR_ID}'], [aria-invalid='true']`);
    const control = field?.matches('input, textarea, button')
      ? field
      : field?.querySelector<HTMLElement>('input, button');
    control?.focus({ preventScroll: true });
    field?.scrollIntoView({ block: 'center', behavior: scrollBehavior() });
  };
  // Not within the drawing itself: the focus has listeners that ask for another.
  return () => void afterNextRender(() => setTimeout(reveal), { injector });
}
