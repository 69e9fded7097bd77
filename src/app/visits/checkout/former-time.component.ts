import { Component, input } from '@angular/core';

import { namesTime } from '../../core/util/shown-dates';
import { ShownPipe } from '../../shared/pipes/moment';
import { ClinicClockComponent } from '../../shared/widgets/clinic-clock.component';

/** When a visit was to be before it is moved, in one line. To a patient on another clock the new time is told on both. */
@Component({
  selector: 'app-former-time',
  imports: [ClinicClockComponent, ShownPipe],
  template: `
    @let former = time() ?? '';
    {{ former | shown: 'DAY_AND_TIME' : 'YYYY-MM-DD HH:mm' }}
    @if (namesTime(former)) {
      <app-clinic-clock [at]="former" [facilityId]="facilityId()" />
    }
  `,
})
export class FormerTimeComponent {
  /** "YYYY-MM-DD HH:mm" on the clinic's clock. */
  readonly time = input<string>();
  readonly facilityId = input<string>();

  protected readonly namesTime = namesTime;
}
