import { Component, input } from '@angular/core';
import type { DashboardElement } from '../../../core/settings/config.types';

/** A word on a corner of the enclosing card, row or column. Corners mirror with the direction of reading. */
@Component({
  selector: 'app-ribbon',
  template: `<span>{{ item().text }}</span>`,
  styles: `
    :host {
      --turn: 45deg;
      position: absolute;
      z-index: 1;
      top: 0;
      inset-inline-end: 0;
    }
    :host(.top-left),
    :host(.bottom-left) {
      inset-inline: 0 auto;
    }
    :host(.bottom-left),
    :host(.bottom-right) {
      inset-block: auto 0;
    }
    :host(.top-left),
    :host(.bottom-right) {
      --turn: -45deg;
    }
    span {
      display: block;
      padding: 2px var(--v-space-4);
      background: var(--ribbon-color, var(--ion-color-primary));
      color: var(--ion-color-primary-contrast);
      font: 600 13px/18px var(--ion-font-family);
      text-align: center;
      white-space: nowrap;
    }
    :host(.ribbon-diagonal) {
      display: grid;
      place-content: center;
      width: 40px;
      height: 40px;
    }
    :host(.ribbon-diagonal) span {
      width: 100px;
      padding: 0;
      text-transform: uppercase;
      rotate: var(--turn);
    }
    :host-context([dir='rtl']).ribbon-diagonal span {
      rotate: calc(-1 * var(--turn));
    }
  `,
  host: { '[class]': 'item().position', '[style]': 'item().style' },
})
export class RibbonComponent {
  readonly item = input.required<DashboardElement>();
}
