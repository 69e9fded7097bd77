import { Component, input } from '@angular/core';
import type { BookingSlot } from '../../core/flows/booking-flow.types';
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
      [destinationFormat]="format()"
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
  readonly format = input('D MMM YY, hh:mm a');
}
