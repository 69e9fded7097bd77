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
    if (distance > EDGE_PX && distance <= IONIC_EDGE_PX && this.canSlide()) event.stopPropagation();
  }

  /** The way in which a page is swiped back: an English report on an Arabic page is read on so. */
  private canSlide(): boolean {
    const { scrollLeft, scrollWidth, clientWidth } = this.element;
    const slid = Math.abs(scrollLeft);
    const isLikePage = getComputedStyle(this.element).direction === (document.dir || 'ltr');
    return (isLikePage ? slid : scrollWidth - clientWidth - slid) >= 1;
  }
}
