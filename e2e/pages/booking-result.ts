import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** How a booking, a change or a booking's payment has ended. */
export class BookingResult extends Screen {
  readonly booked = this.text('FINDDOC#SUCCESS#HEADER#SUCCESS_MSG');
  readonly rescheduled = this.text('RESCHEDULE#SUCCESS#HEADER#SUCCESS_MSG');
  readonly notPaid = this.text('DEPOSIT#SUCCESS#HEADER#FAILURE_MSG');
  readonly viewAppointment = this.button('FINDDOC#SUCCESS#BUTTON#VIEW_APPT');
  readonly bookAnother = this.button('FINDDOC#SUCCESS#BUTTON#BOOK_ANOTHER_APPT');
  readonly retry = this.button('FINDDOC#SUCCESS#BUTTON#RETRY');
  readonly home = this.button('FINDDOC#SUCCESS#BUTTON#BACKTOHOME');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-appointment-success-modal');
  }
}

/** The notice that the chosen time has gone to somebody else. */
export class SlotUnavailable extends Screen {
  readonly message = this.text('TIME#SLOT#UNAVAILABLE#MSG');
  readonly chooseAnother = this.button('TIMESLOT#FOOTER#BTN#CHOOSE#ANOTHERSLOT');
  readonly close = this.button('HEALTHPKG#SUCCESS#BUTTON#CLOSE');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-slot-unavailable-modal');
  }
}
