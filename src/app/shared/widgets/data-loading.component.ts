import { Component } from '@angular/core';

/** Nine outlines, while a home page's content is on its way. */
@Component({
  selector: 'app-data-loading',
  template: `
    @for (cell of [1, 2, 3, 4, 5, 6, 7, 8, 9]; track cell) {
      <i></i>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: var(--v-space-3);
    }
    i {
      height: 96px;
      border-radius: var(--v-radius-l);
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class DataLoadingComponent {}
