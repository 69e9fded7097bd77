import { Component } from '@angular/core';

import { Type } from '../type';
import { limitsOf } from './limits';
import { PickedMomentComponent } from './picked-moment.component';

/** A day, kept as midnight UTC. */
@Component({
  selector: 'app-date',
  imports: [PickedMomentComponent],
  template: `
    <app-picked-moment
      kind="date"
      placeholder="Select Date"
      [section]="section()"
      [field]="id"
      (picked)="onChange($event)"
    />
  `,
})
export class DateComponent extends Type {
  protected onChange(picked: string): void {
    const day = picked.slice(0, 'YYYY-MM-DD'.length);
    const { earliest, latest } = limitsOf(this.section());
    // The limits move with the clock while the dialog is open.
    if (day && (day < earliest || day > latest)) return;
    this.write(day && `${day}T00:00:00.000Z`);
  }
}
