import { Component, input } from '@angular/core';

import { ShownPipe } from '../../shared/pipes/moment';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ListedDoctor } from '../chooser.types';

/** A doctor's coming week: one chip a day, marked where there are free slots. Screen readers hear the free days, or that there are none. */
@Component({
  selector: 'app-day-chips',
  imports: [ShownPipe, TranslatePipe],
  template: `
    <span class="v-small v-quiet">{{ 'FINDDOC#TITLE#LABEL#AVAILABILITY' | translate }}</span>
    <span class="days">
      @for (date of dates(); track date) {
        @if (doctor().isfetchingdays) {
          <span class="day loading"></span>
        } @else {
          <span class="day" [class.free]="isFree(date)">
            <span aria-hidden="true">{{ (date | shown: 'SHORTEST_WEEKDAY')[0] }}</span>
            @if (isFree(date)) {
              <span class="v-hidden">{{ date | shown: 'WEEKDAY' }}</span>
            }
          </span>
        }
      }
      @if (isFull()) {
        <span class="v-hidden">{{ 'SLOTS#MOBILE#LABEL#NOSLOTS' | translate }}</span>
      }
    </span>
  `,
  styleUrl: './day-chips.css',
})
export class DayChipsComponent {
  readonly doctor = input.required<ListedDoctor>();
  readonly dates = input.required<string[]>();

  protected isFull(): boolean {
    return !this.doctor().isfetchingdays && !this.dates().some((date) => this.isFree(date));
  }

  protected isFree(date: string): boolean {
    const days = this.doctor().fetchedDates?.daysAvailable;
    return !!days && days[date] > 0;
  }
}
