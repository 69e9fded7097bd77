import { DestroyRef, Directive, ElementRef, NgZone, inject, input, output, type OnChanges } from '@angular/core';

/**
 * On an empty element after a list: reports half a screen before the end comes into view, by finger or by keyboard,
 * and unlike a scroll event also in a list too short to scroll.
 */
@Directive({
  selector: '[appListEnd]',
  host: {
    style: 'height: 50vh; margin-top: -50vh; visibility: hidden',
    '[style.display]': "appListEnd() === null ? 'none' : 'block'",
    '[class.more-rows]': 'appListEnd() !== null',
  },
})
export class ListEndDirective implements OnChanges {
  /** The rows or pages after which it stands: with each new number it looks again. Null when nothing follows. */
  readonly appListEnd = input.required<number | null>();
  readonly reached = output();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly observer = new IntersectionObserver((entries) => {
    if (entries.at(-1)?.isIntersecting) this.zone.run(() => this.reached.emit());
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.observer.disconnect());
  }

  ngOnChanges(): void {
    this.observer.disconnect();
    if (this.appListEnd() !== null) this.observer.observe(this.element);
  }
}
