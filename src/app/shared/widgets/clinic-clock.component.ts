import { Component, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ApptTimePipe } from '../pipes/appt-time';

/** Says behind a time that it is the clinic's, to a patient whose phone shows another. */
@Component({
  selector: 'app-clinic-clock',
  imports: [ApptTimePipe, TranslatePipe],
  template: `
    @if (at() | apptTime: 'CHECK' : null : null : null : facilityId()) {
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
export class ClinicClockComponent {
  /** A time or a day, as the clinic tells it. */
  readonly at = input<string>();
  readonly facilityId = input<string>();
}
