import { expect, type Locator, type Page } from '@playwright/test';

import { type Language, Screen } from '../screen.ts';

const DAY_MS = 86_400_000;

/** The next date on one of the weekdays (0 is Sunday), beyond the sandbox's own appointments. */
export function comingDay(weekdays = [0, 1, 2, 3, 4], daysAhead = 5): string {
  const day = new Date(Date.now() + daysAhead * DAY_MS);
  return weekdays.includes(day.getUTCDay()) ? day.toISOString().slice(0, 10) : comingDay(weekdays, daysAhead + 1);
}

export class SlotsPage extends Screen {
  readonly title: Locator = this.root.getByRole('heading', {
    name: this.label('FINDDOC#TITLE#LABEL#CHOOSESLOT'),
    level: 1,
  });
  readonly options = this.root.locator('footer ion-button');
  readonly times = this.root.locator('app-slot-tiles').getByRole('button');
  /** Where a day has no times: the way to those that come next. */
  readonly onward = this.root.locator('app-no-times ion-button');

  constructor(page: Page, language: Language = 'en', selector = 'app-find-doc-slots') {
    super(page, language, selector);
  }

  /** `date` is "YYYY-MM-DD". */
  day(date: string): Locator {
    return this.root.locator(`#date-${date.replaceAll('-', '')}`);
  }

  /** `time` is "HH:mm", as the server writes it. */
  time(time: string): Locator {
    const hour = Number(time.slice(0, 2));
    const clock = `${String(hour % 12 || 12).padStart(2, '0')}:${time.slice(3)}`;
    const arabic = `${clock.replace(/\d/g, (digit) => '٠١٢٣٤٥٦٧٨٩'[+digit])} ${hour < 12 ? 'ص' : 'م'}`;
    return this.times.filter({ hasText: this.language === 'ar' ? arabic : `${clock} ${hour < 12 ? 'AM' : 'PM'}` });
  }

  async expectLoaded(): Promise<void> {
    await expect(this.title).toBeVisible();
    await expect(this.root.locator('[aria-busy="true"]')).toHaveCount(0);
  }

  /** Opens the other ways to care than these times. */
  async openOptions(): Promise<BookingOptionsSheet> {
    await this.options.click();
    const sheet = new BookingOptionsSheet(this.page, this.language);
    await expect(sheet.root).toBeVisible();
    return sheet;
  }

  /** Goes on month by month until the date is listed. */
  async chooseDay(date = comingDay()): Promise<void> {
    const lastDay = this.root.locator('app-month-strip [id^="date-"]').last();
    await this.expectLoaded();
    // The page may not have drawn its days yet, for which this waits.
    while ((await lastDay.getAttribute('id'))! < `date-${date.replaceAll('-', '')}`) {
      const month = this.root.locator('app-month-strip [aria-live]');
      const before = await month.innerText();
      await this.button('SLOTS#MOBILE#LABEL#NEXTMONTH').click();
      await expect(month).not.toHaveText(before);
      await this.expectLoaded();
    }
    await this.day(date).click();
    await expect(this.day(date)).toHaveAttribute('aria-pressed', 'true');
  }

  /** A time on a regular working day; answers with it as the sandbox writes it. Mornings are in "CL1". */
  async chooseSlot(time = '10:00', date = comingDay()): Promise<string> {
    await this.chooseDay(date);
    await this.time(time).first().click();
    return `${date} ${time}`;
  }
}

export class BookingOptionsSheet extends Screen {
  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-booking-options');
  }

  /** By its text, or by the name of a clinic. */
  option(name: string): Locator {
    return this.root.getByRole('button', { name });
  }

  async choose(name: string): Promise<void> {
    await this.option(name).click();
    await expect(this.root).toHaveCount(0);
  }
}
