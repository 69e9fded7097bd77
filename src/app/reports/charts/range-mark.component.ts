import { Component, computed, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { type Limits, markOf } from './readings';

const ARROWS = {
  HIGH: './assets/icon/reports/up_arrow_red.svg',
  LOW: './assets/icon/reports/down_arrow_red.svg',
};

/** An arrow and a word beside a value that is out of its range; else nothing. */
@Component({
  selector: 'app-range-mark',
  imports: [TranslatePipe],
  template: `
    @if (mark(); as mark) {
      <img [src]="arrows[mark]" alt="" />{{ 'CHART#MARK#' + mark | translate }}
    }
  `,
  styles: `
    :host {
      color: var(--ion-color-danger);
      font: var(--v-type-caption);
    }
    img {
      width: 1rem;
      height: 1rem;
      vertical-align: text-bottom;
    }
  `,
})
export class RangeMarkComponent {
  readonly value = input.required<unknown>();
  readonly limits = input.required<Limits>();

  protected readonly mark = computed(() => markOf(this.value(), this.limits()));
  protected readonly arrows = ARROWS;
}
