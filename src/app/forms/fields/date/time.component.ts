import { Component } from '@angular/core';

import { getMoment } from '../../../core/util/dates';
import { Type } from '../type';
import { PickedMomentComponent } from './picked-moment.component';

/** A time of day, kept as that time today. */
@Component({
  selector: 'app-time',
  imports: [PickedMomentComponent],
  template: `
    <app-picked-moment
      kind="time"
      placeholder="Select time"
      [section]="section()"
      [field]="id"
      (picked)="setTime($event)"
    />
  `,
})
export class TimeComponent extends Type {
  protected setTime(picked: string): void {
    const time = getMoment(picked);
    const today = getMoment().startOf('minute').set({ hour: time.hour(), minute: time.minute() });
    this.write(time.isValid() ? today.toISOString() : '');
  }
}
