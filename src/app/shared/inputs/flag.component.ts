import { Component, DestroyRef, ElementRef, afterNextRender, computed, inject, input, signal } from '@angular/core';

/** The server's list names Egypt by three letters. */
const OTHER_CODES: Record<string, string> = { egy: 'eg' };

/** A country's flag, loaded once it comes into view: most rows of a long list never do. */
@Component({
  selector: 'app-flag',
  template: `
    @if (address(); as address) {
      <img alt="" [src]="address" (error)="missing.set(address)" />
    }
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 26px;
      height: 20px;
      border-radius: 4px;
      background: var(--v-mist-2);
      overflow: hidden;
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
  `,
})
export class FlagComponent {
  readonly code = input<string>();

  private readonly seen = signal(false);
  protected readonly missing = signal('');
  protected readonly address = computed(() => {
    const code = this.code();
    const address = `./assets/flags/${(OTHER_CODES[code ?? ''] ?? code)?.toUpperCase()}.svg`;
    return code && this.seen() && address !== this.missing() ? address : null;
  });

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const view = new IntersectionObserver((changes) => {
      if (!changes.some((change) => change.isIntersecting)) return;
      view.disconnect();
      this.seen.set(true);
    });
    afterNextRender(() => view.observe(element));
    inject(DestroyRef).onDestroy(() => view.disconnect());
  }
}
