import { Component, input, output } from '@angular/core';

import type { BookingSelections } from '../../core/flows/booking-flow.types';
import type { Practitioner } from '../../core/master/master.types';

/** The doctors who fit a booking, inside the page that makes it. */
@Component({
  selector: 'app-appt-choose-practitioner',
  template: ``,
})
export class ApptChoosePractitionerComponent {
  readonly selections = input.required<BookingSelections>();
  readonly choosePractitonerEvent = output<{ selectedDoc: Practitioner }>();
}
