import { Directive, ElementRef, NgZone, OnDestroy, OnInit, inject, input } from '@angular/core';
import { Subscription, fromEvent } from 'rxjs';

/** A page's content; it hands out the element that scrolls. */
export interface ScrollArea {
  getScrollElement(): Promise<HTMLElement>;
}

/** A bar above a long list that closes as the list scrolls. No page uses it yet. */
@Directive({ selector: '[collapsibleHeader]', host: { class: 'v-collapsible' } })
export class CollapsibleHeaderDirective implements OnInit, OnDestroy {
  readonly scrollView = input<ScrollArea>();
  readonly headerHeight = input<number>();

  private readonly zone = inject(NgZone);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly hidden = new WeakSet<HTMLElement>();
  private readonly scrolling = new Subscription();

  async ngOnInit(): Promise<void> {
    const full = this.headerHeight();
    const scrollView = this.scrollView();
    if (!scrollView || !full) return;
    this.element.style.height = `${full}px`;
    const list = await scrollView.getScrollElement();
    const follow = () => this.resize(Math.max(0, full - list.scrollTop));
    // Only styles change, so the page needs no redraw.
    this.zone.runOutsideAngular(() => this.scrolling.add(fromEvent(list, 'scroll').subscribe(follow)));
  }

  ngOnDestroy(): void {
    this.scrolling.unsubscribe();
  }

  private resize(height: number): void {
    this.element.style.height = `${height}px`;
    for (const child of Array.from(this.element.children) as HTMLElement[]) {
      const hide = child.offsetHeight > height;
      if (hide === this.hidden.has(child)) continue;
      if (hide) this.hidden.add(child);
      else this.hidden.delete(child);
      child.classList.toggle('v-faded', hide);
    }
  }
}
