import type { Locator, Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The tasks of a care plan, or of a patient's record. */
export class TaskCalendar extends Screen {
  /** Shows the days of the month, and hides them again. */
  readonly month = this.root.locator('app-month-calendar [aria-expanded]');
  readonly nextMonth = this.button('SLOTS#MOBILE#LABEL#NEXTMONTH');
  readonly previousMonth = this.button('SLOTS#MOBILE#LABEL#PREVMONTH');
  readonly chosenDay = this.root.locator('app-month-calendar [aria-pressed=true]');

  constructor(page: Page, language: Language, selector: 'app-careplan-calendar' | 'app-patient-calendar') {
    super(page, language, selector);
  }

  /** "YYYY-MM-DD" */
  tasksOn(day: string): Locator {
    return this.root.locator(`[data-day="${day}"] .v-row`);
  }

  isDone(task: Locator): Locator {
    return task.getByText(this.label('CALENDAR#TASK#DONE'), { exact: true });
  }
}
