import {
  Component,
  DOCUMENT,
  ElementRef,
  NgZone,
  ViewEncapsulation,
  computed,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import type { AfterContentChecked } from '@angular/core';
import type { SliderOptions } from '../../core/constants/slides';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** A finger that moves further than this has swiped. */
const SWIPE_PX = 48;

/**
 * A slide show on the browser's own scrolling. Every child element is one slide:
 * `<app-slides [options]="…" [pager]="true"> @for (…) { <img /> } </app-slides>`.
 */
@Component({
  selector: 'app-slides',
  imports: [TranslatePipe],
  template: `
    <div
      #track
      class="slides-track"
      [class.slides-free]="options()?.freeMode"
      [class.slides-held]="options()?.allowTouchMove === false"
      [style.--slides-in-view]="inView()"
      [attr.tabindex]="stops().length > 1 ? 0 : null"
      (scroll)="follow()"
      (wheel)="heading = null"
      (touchstart)="grab($event)"
      (touchend)="release($event)"
      (touchcancel)="touch = null"
    >
      <ng-content />
    </div>
    @if (pager() && stops().length) {
      <div class="slides-dots">
        @for (stop of stops(); track stop) {
          <button
            type="button"
            [attr.aria-label]="('SLIDES#LABEL#POSITION' | translate: { n: stop + 1, all: $count }) + ' ' + label()"
            [attr.aria-current]="stop === index() || null"
            (click)="slideTo(stop)"
          ></button>
        }
      </div>
    }
  `,
  styleUrl: './slides.component.css',
  // The slides are the host page's elements.
  encapsulation: ViewEncapsulation.None,
})
export class SlidesComponent implements AfterContentChecked {
  readonly options = input<SliderOptions>();
  /** Tells its dots from those of another show. */
  readonly label = input('');
  /** Shows a dot for each slide. */
  readonly pager = input(false);
  /** The index of the slide that comes into view, by a swipe or by `slideTo`. */
  readonly slideChange = output<number>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly zone = inject(NgZone);
  private readonly root = inject(DOCUMENT).documentElement;
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');

  private readonly count = signal(0);
  private direction = '';
  protected readonly index = signal(0);
  protected readonly inView = computed(() => Number(this.options()?.slidesPerView) || 1);
  /** The slides that can stand first in the view. */
  protected readonly stops = computed(() => {
    const length = this.count() && Math.max(1, Math.ceil(this.count() - this.inView()) + 1);
    return Array.from({ length }, (_, stop) => stop);
  });

  /** Where `slideTo` is scrolling to; the slides on the way don't count. */
  protected heading: number | null = null;
  protected touch: { x: number; from: number } | null = null;

  constructor() {
    effect((onCleanup) => {
      const delay = this.options()?.autoplay?.delay;
      if (!delay || this.stops().length < 2 || matchMedia('(prefers-reduced-motion: reduce)').matches) return;
      const timer = this.zone.runOutsideAngular(() => setInterval(() => this.advance(), delay));
      onCleanup(() => clearInterval(timer));
    });
  }

  ngAfterContentChecked(): void {
    const track = this.track().nativeElement;
    const [count, { dir }] = [track.childElementCount, this.root];
    if (count === this.count() && dir === this.direction) return;
    const isNew = !this.count();
    this.count.set(count);
    this.direction = dir;
    // From right to left, Safari keeps the distance from the last slide, and so shows another one.
    if (!isNew && this.nearest() !== this.index())
      track.scrollTo({ left: this.index() * this.step(), behavior: 'instant' });
  }

  slideNext(): void {
    this.slideTo(this.index() + 1);
  }

  /** Past either end, a looping show goes on at the other one. */
  slideTo(wanted: number): void {
    const all = this.stops().length;
    if (!all) return;
    const index = this.options()?.loop ? (wanted + all) % all : Math.max(0, Math.min(wanted, all - 1));
    const track = this.track().nativeElement;
    this.heading = index === this.nearest() ? null : index;
    this.show(index);
    track.scrollLeft = index * this.step();
  }

  protected follow(): void {
    const nearest = this.nearest();
    if (nearest === this.heading) this.heading = null;
    if (this.heading === null) this.show(nearest);
  }

  protected grab(event: TouchEvent): void {
    this.heading = null;
    this.touch = { x: event.changedTouches[0].clientX, from: this.index() };
  }

  /** Scrolling stops at the ends, so the swipe that leads round is recognised here. */
  protected release(event: TouchEvent): void {
    const { touch } = this;
    this.touch = null;
    if (!touch || !this.options()?.loop || this.options()?.allowTouchMove === false) return;
    const forward = (touch.x - event.changedTouches[0].clientX) * Math.sign(this.step());
    const wanted = touch.from + Math.sign(forward);
    if (Math.abs(forward) > SWIPE_PX && !this.stops().includes(wanted)) this.slideTo(wanted);
  }

  /** Never while the show is hidden or somebody is busy with it. */
  private advance(): void {
    if (!this.host.clientWidth || this.touch || this.host.querySelector(':focus-visible')) return;
    this.zone.run(() => this.slideNext());
  }

  private show(index: number): void {
    if (index === this.index()) return;
    this.index.set(index);
    this.slideChange.emit(index);
  }

  private nearest(): number {
    const step = this.step();
    if (!step) return this.index();
    const { scrollLeft, scrollWidth, clientWidth } = this.track().nativeElement;
    const isAtEnd = Math.abs(scrollLeft) + clientWidth >= scrollWidth - 1;
    return isAtEnd ? this.stops().length - 1 : Math.max(0, Math.round(scrollLeft / step));
  }

  /** From one slide to the next, in pixels; negative from right to left. */
  private step(): number {
    const [first, second] = Array.from(this.track().nativeElement.children);
    return second ? second.getBoundingClientRect().left - first.getBoundingClientRect().left : 0;
  }
}
