import { Directive, ElementRef, inject } from '@angular/core';

/** So near to the screen's edge a finger always swipes the page back; Ionic lets it begin further away, too. */
const EDGE_PX = 20;
const IONIC_EDGE_PX = 50;

/** On what scrolls sideways: a finger that slides it back to its beginning doesn't swipe the page away. */
@Directive({ selector: '[appSlidesBack]', host: { '(touchstart)': 'keepTouch($event)' } })
export class SlidesBackDirective {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected keepTouch(event: TouchEvent): void {
    const { clientX } = event.touches[0];
    const distance = Math.min(clientX, innerWidth - clientX);
    if (distance > EDGE_PX && distance <= IONIC_EDGE_PX && this.element.scrollLeft) event.stopPropagation();
  }
}
