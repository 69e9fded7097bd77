import type { Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** Whether the phone's calendar gets the appointment. */
export class CalendarQuestion extends Screen {
  readonly add = this.button('alert_btn_proceed');
  readonly decline = this.button('alert_btn_cancel');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-question');
  }
}
