import { Component, input } from '@angular/core';
import type { BookingSlot } from '../../core/flows/booking-flow.types';
import { SHOWN, type ShownForm } from '../../core/util/shown-dates';
import { ApptTimePipe } from '../../shared/pipes/appt-time';
import { ApptTimePreviewComponent, type ApptTimeType } from '../../shared/widgets/appt-time-preview.component';

/** The chosen time at the clinic, and on the patient's own clock where that differs. */
@Component({
  selector: 'app-slot-time',
  imports: [ApptTimePipe, ApptTimePreviewComponent],
  template: `
    @let time = slot().date + ' ' + slot().time;
    <app-appt-time-preview
      class="v-heading"
      [type]="type()"
      [destinationFormat]="forms[form()]"
      [time]="time"
      [facilityId]="facilityId()"
      [showLocalTime]="time | apptTime: 'CHECK' : null : null : null : facilityId()"
    />
  `,
})
export class SlotTimeComponent {
  readonly slot = input.required<Pick<BookingSlot, 'date' | 'time'>>();
  readonly facilityId = input<string>();
  readonly type = input<ApptTimeType>('DETAIL1');
  readonly form = input<ShownForm>('DAY_AND_TIME');

  protected readonly forms = SHOWN;
}
