import { Component, input, output } from '@angular/core';

import type { BookingSelections } from '../../core/flows/booking-flow.types';
import type { Speciality } from '../../core/master/master.types';

/** The specialities that fit a booking, inside the page that makes it. */
@Component({
  selector: 'app-appt-choose-speciality',
  template: ``,
})
export class ApptChooseSpecialityComponent {
  readonly selections = input.required<BookingSelections>();
  /** Speciality ids. With a list, also an empty one, there is no search. */
  readonly applicableSpecialities = input<string[]>();
  /** Chosen by itself, once, when the list is there. */
  readonly specialityCode = input<string>();
  readonly chooseSpecialityEvent = output<{ chosenSpeciality: Speciality }>();
}
