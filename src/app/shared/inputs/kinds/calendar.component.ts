import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';

import { LanguageService } from '../../../core/language/language.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

/** Without them the calendar would offer no year after this one. */
const EARLIEST = '1900-01-01';
const LATEST = '2120-12-31';
/** With the digits that dates have on the pages. */
const LOCALES: Partial<Record<string, string>> = { en: 'en-GB', ar: 'ar-u-nu-arab' };
const ARROWS = ['SLOTS#MOBILE#LABEL#PREVMONTH', 'SLOTS#MOBILE#LABEL#NEXTMONTH'];
/** By the names that Ionic gives them. */
const WHEELS: Partial<Record<string, string>> = {
  'Select a date': 'PARAM#TABLE#TTL#DATE',
  'Select a day': 'DATEPICKER#LABEL#DAY',
  'Select a month': 'DATEPICKER#LABEL#MONTH',
  'Select a year': 'DATEPICKER#LABEL#YEAR',
  'Select an hour': 'DATEPICKER#LABEL#HOUR',
  'Select a minute': 'DATEPICKER#LABEL#MINUTE',
  'Select a day period': 'DATEPICKER#LABEL#PERIOD',
};
const MARK = { textColor: 'var(--ion-color-primary)', backgroundColor: 'var(--v-mist-2)' };

/** A month, or wheels of time, in the place where it stands. */
@Component({
  selector: 'app-calendar',
  imports: [IonDatetime, TranslatePipe],
  template: `
    <ion-datetime
      size="cover"
      [class.marked]="marked().length"
      [hourCycle]="hourCycle()"
      [locale]="locale"
      [firstDayOfWeek]="0"
      [presentation]="kind()"
      [preferWheel]="preferWheel()"
      [min]="kind() === 'time' ? undefined : earliest() || furthestBack"
      [max]="kind() === 'time' ? undefined : latest() || furthest"
      [highlightedDates]="highlightedDates()"
      [value]="value()"
      (ionChange)="picked.emit($any($event.detail.value))"
    >
      @if (kind() === 'date-time') {
        <span slot="time-label">{{ 'lbl_time' | translate }}</span>
      }
    </ion-datetime>
  `,
  styleUrl: './calendar.component.css',
})
export class CalendarComponent {
  private readonly translate = inject(TranslatePipe);
  private readonly language = inject(LanguageService).getCurrentLanguage();

  readonly kind = input<'date' | 'time' | 'date-time'>('date');
  /** "h12" has morning and evening. */
  readonly hourCycle = input<'h12' | 'h23'>('h23');
  readonly preferWheel = input(false);
  /** Local time as "YYYY-MM-DDTHH:mm:ss", or a date alone. */
  readonly value = input.required<string>();
  readonly earliest = input<string>();
  readonly latest = input<string>();
  /** Days that stand out, each as "YYYY-MM-DD". */
  readonly marked = input<readonly string[]>([]);
  /** In Latin digits, as `value` is written. */
  readonly picked = output<string>();

  protected readonly highlightedDates = computed(() => this.marked().map((date) => ({ date, ...MARK })));
  protected readonly locale = LOCALES[this.language] ?? `${this.language}-u-ca-gregory`;
  private readonly digits = new Intl.NumberFormat(this.locale);
  private readonly weekdays = weekdayNames(this.locale);
  protected readonly furthestBack = EARLIEST;
  protected readonly furthest = LATEST;

  private readonly calendar = viewChild.required<IonDatetime, ElementRef<HTMLElement>>(IonDatetime, {
    read: ElementRef,
  });

  constructor() {
    const root = () => this.calendar().nativeElement.shadowRoot;
    const observer = new MutationObserver(() => this.mend(root()));
    afterNextRender(() => {
      const grid = root();
      const attributeFilter = ['class', 'aria-selected', 'data-day'];
      if (grid) observer.observe(grid, { subtree: true, childList: true, attributeFilter });
      observer.observe(this.calendar().nativeElement, { attributeFilter: ['class'] });
    });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  /** Whatever the language, Ionic writes the days in Latin digits and names today, its buttons and wheels in English. */
  private mend(grid: ShadowRoot | null): void {
    if (!grid) return;
    const today = this.translate.transform('APPTLIST#GROUP#TODAY');
    grid.querySelectorAll<HTMLElement>('.calendar-day').forEach((day) => {
      markAsPressed(day);
      const name = day.getAttribute('aria-label');
      if (name?.startsWith('Today,')) day.setAttribute('aria-label', name.replace('Today', today));
      if (day.dataset['day']) rewrite(day, this.digits.format(Number(day.dataset['day'])));
    });
    grid.querySelectorAll('.day-of-week').forEach((name, index) => rewrite(name, this.weekdays[index]));
    grid
      .querySelectorAll('.calendar-next-prev ion-button')
      .forEach((arrow, index) => arrow.setAttribute('aria-label', this.translate.transform(ARROWS[index])));
    grid.querySelectorAll('ion-picker-column').forEach((wheel) => {
      const key = WHEELS[wheel.ariaLabel ?? ''];
      if (key) wheel.ariaLabel = this.translate.transform(key);
    });
    // Ionic sets all wheels from left to right, which is right for a time only.
    grid
      .querySelector('.day-column, .month-column, .year-column')
      ?.closest<HTMLElement>('ion-picker')
      ?.style.setProperty('direction', 'inherit');
    // The month that it shows names it.
    const toggle = grid.querySelector('.calendar-month-year-toggle');
    toggle?.removeAttribute('aria-label');
    toggle?.setAttribute('aria-labelledby', 'toggle-wrapper');
    toggle?.setAttribute('aria-expanded', String(grid.host.classList.contains('show-month-and-year')));
  }
}

/** From Sunday on. Arabic has no short names, and its whole ones would be cut: there a letter stands for each. */
function weekdayNames(locale: string): string[] {
  const names = (weekday: 'short' | 'narrow') =>
    Array.from({ length: 7 }, (_, day) => new Date(2023, 0, 1 + day).toLocaleDateString(locale, { weekday }));
  const short = names('short');
  return short.every((name) => name.length <= 4) ? short : names('narrow');
}

/** Keeps the text's node, which Ionic writes to when the month changes. */
function rewrite({ firstChild }: Element, text: string): void {
  if (firstChild) firstChild.nodeValue = text;
}

/** Ionic calls the chosen day "selected", which screen readers don't tell of a button. */
function markAsPressed(day: Element): void {
  day.removeAttribute('aria-selected');
  day.setAttribute('aria-pressed', String(day.classList.contains('calendar-day-active')));
}
