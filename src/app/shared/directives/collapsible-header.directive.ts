import { Directive, ElementRef, OnDestroy, OnInit, inject, input } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';

/** A scroll area that tells of every scroll; its scroll events must be switched on. */
export interface ScrollArea {
  ionScroll: Observable<CustomEvent<{ scrollTop: number }>>;
}

/** A bar above a long list that closes as the list scrolls. */
@Directive({ selector: '[collapsibleHeader]', host: { class: 'v-collapsible' } })
export class CollapsibleHeaderDirective implements OnInit, OnDestroy {
  readonly scrollView = input<ScrollArea>();
  readonly headerHeight = input<number>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly hidden = new WeakSet<HTMLElement>();
  private scrolling?: Subscription;

  ngOnInit(): void {
    const full = this.headerHeight();
    const scrollView = this.scrollView();
    if (!scrollView || !full) return;
    this.element.style.height = `${full}px`;
    this.scrolling = scrollView.ionScroll.subscribe(({ detail }) => this.resize(Math.max(0, full - detail.scrollTop)));
  }

  ngOnDestroy(): void {
    this.scrolling?.unsubscribe();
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
