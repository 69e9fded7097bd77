import { Pipe, type PipeTransform, inject } from '@angular/core';

import { LanguageService } from '../../../core/language/language.service';
import { SHOWN } from '../../../core/util/shown-dates';
import { shownMoment } from '../../model/dates';

/* Dates as fields spell them out, in the current language. */

@Pipe({ name: 'date' })
export class FormDatePipe implements PipeTransform {
  private readonly language = inject(LanguageService).getCurrentLanguage();

  transform(selected: unknown): string {
    return shownMoment({ type: 'date', selected }, this.language, SHOWN.FULL_DAY);
  }
}

/** No page uses it yet. */
@Pipe({ name: 'datetime' })
export class FormDateTimePipe implements PipeTransform {
  private readonly language = inject(LanguageService).getCurrentLanguage();

  transform(selected: unknown): string {
    return shownMoment({ type: 'dateAndTime', selected }, this.language, SHOWN.FULL_DAY_AND_TIME);
  }
}

/** No page uses it yet. */
@Pipe({ name: 'time' })
export class FormTimePipe implements PipeTransform {
  private readonly language = inject(LanguageService).getCurrentLanguage();

  transform(selected: unknown): string {
    return shownMoment({ type: 'time', selected }, this.language, SHOWN.TIME);
  }
}
