import { Component, input } from '@angular/core';
import type { BookingSlot } from '../../core/flows/booking-flow.types';
import { ApptTimePipe } from '../../shared/pipes/appt-time';
import { ApptTimePreviewComponent } from '../../shared/widgets/appt-time-preview.component';

/** The chosen time at the clinic, and on the patient's own clock where that differs. */
@Component({
  selector: 'app-slot-time',
  imports: [ApptTimePipe, ApptTimePreviewComponent],
  template: `
    @let time = slot().date + ' ' + slot().time;
    <app-appt-time-preview
      class="v-heading"
      type="DETAIL1"
      destinationFormat="D MMM YY, hh:mm a"
      [time]="time"
      [facilityId]="facilityId()"
      [showLocalTime]="time | apptTime: 'CHECK' : null : null : null : facilityId()"
    />
  `,
})
export class SlotTimeComponent {
  readonly slot = input.required<Pick<BookingSlot, 'date' | 'time'>>();
  readonly facilityId = input<string>();
}
