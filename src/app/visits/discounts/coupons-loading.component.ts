import { Component } from '@angular/core';

/** The outlines of coming coupons. */
@Component({
  selector: 'app-coupons-loading',
  template: `
    @for (card of [1, 2, 3, 4, 5, 6]; track card) {
      <div class="v-card"><i></i><i></i></div>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--v-space-3);
    }
    .v-card {
      display: flex;
      align-items: center;
      gap: var(--v-space-4);
      min-height: 98px;
    }
    i {
      flex: 1;
      height: 16px;
      border-radius: 8px;
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
    i:first-child {
      flex: 0 0 5rem;
      height: 32px;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class CouponsLoadingComponent {}
