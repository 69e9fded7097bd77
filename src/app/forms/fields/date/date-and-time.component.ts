import { Component } from '@angular/core';

import { getMoment } from '../../../core/util/dates';
import { Type } from '../type';
import { restrictOldDates } from './limits';
import { PickedMomentComponent } from './picked-moment.component';

/** A date with its time, kept as local time with its offset. */
@Component({
  selector: 'app-dateandtime',
  imports: [PickedMomentComponent],
  template: `
    <app-picked-moment
      kind="date-time"
      placeholder="Select date & time"
      [section]="section()"
      [field]="id"
      (picked)="onDataTimeInput($event)"
    />
  `,
})
export class DateAndTimeComponent extends Type {
  protected onDataTimeInput(picked: string): void {
    const section = this.section();
    const moment = getMoment(picked);
    const isPast = restrictOldDates(section) && moment.isBefore(getMoment(), 'minute');
    section._error = '';
    this.write(moment.isValid() ? (isPast ? getMoment() : moment).format() : '');
  }
}
