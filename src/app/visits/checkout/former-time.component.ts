import { Component, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { namesTime } from '../../core/util/shown-dates';
import { ApptTimePipe } from '../../shared/pipes/appt-time';
import { ShownPipe } from '../../shared/pipes/moment';

/** When a visit was to be before it is moved, in one line. To a patient on another clock the new time is told on both. */
@Component({
  selector: 'app-former-time',
  imports: [ApptTimePipe, ShownPipe, TranslatePipe],
  template: `
    @let former = time() ?? '';
    {{ former | shown: 'DAY_AND_TIME' : 'YYYY-MM-DD HH:mm' }}
    @if (namesTime(former) && (former | apptTime: 'CHECK' : null : null : null : facilityId())) {
      <span>{{ 'timezone_facility' | translate: '' : '' : facilityId() }}</span>
    }
  `,
  styles: `
    span {
      display: inline-block;
      font: var(--v-type-small);
    }
  `,
})
export class FormerTimeComponent {
  /** "YYYY-MM-DD HH:mm" on the clinic's clock. */
  readonly time = input<string>();
  readonly facilityId = input<string>();

  protected readonly namesTime = namesTime;
}
