import { DestroyRef, Directive, ElementRef, NgZone, inject, input, output, type OnChanges } from '@angular/core';

/** Reports when its element comes into view; unlike a scroll event, also in a list too short to scroll. */
@Directive({ selector: '[appListEnd]' })
export class ListEndDirective implements OnChanges {
  /** The page after which it stands: with each new one it looks again. */
  readonly appListEnd = input.required<number>();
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
    this.observer.observe(this.element);
  }
}
