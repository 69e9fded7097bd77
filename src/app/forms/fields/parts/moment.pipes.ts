import { Pipe, type PipeTransform } from '@angular/core';

import { shownMoment } from '../../model/dates';

/* Dates as fields spell them out, with English names in every language. */

const DAY = 'dddd, DD-MMMM-YYYY';

@Pipe({ name: 'date' })
export class FormDatePipe implements PipeTransform {
  transform(selected: unknown): string {
    return shownMoment({ type: 'date', selected }, DAY);
  }
}

@Pipe({ name: 'datetime' })
export class FormDateTimePipe implements PipeTransform {
  transform(selected: unknown): string {
    return shownMoment({ type: 'dateAndTime', selected }, `${DAY} hh:mm a`);
  }
}

@Pipe({ name: 'time' })
export class FormTimePipe implements PipeTransform {
  transform(selected: unknown): string {
    return shownMoment({ type: 'time', selected }, 'hh:mm a');
  }
}
