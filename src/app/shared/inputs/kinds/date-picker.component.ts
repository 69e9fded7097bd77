import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { LanguageService } from '../../../core/language/language.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

/** Without them the picker would offer no year after this one. */
const EARLIEST = '1900-01-01';
const LATEST = '2120-12-31';
const ARROWS = ['SLOTS#MOBILE#LABEL#PREVMONTH', 'SLOTS#MOBILE#LABEL#NEXTMONTH'];

/** The dialog of the date and time fields. */
@Component({
  selector: 'app-date-picker',
  imports: [IonButton, IonDatetime, TranslatePipe],
  template: `
    <h2 class="v-title">{{ title() | translate }}</h2>
    <ion-datetime
      hourCycle="h23"
      size="cover"
      [locale]="locale"
      [firstDayOfWeek]="0"
      [presentation]="isTime() ? 'time' : 'date'"
      [preferWheel]="preferWheel()"
      [min]="isTime() ? undefined : earliest()"
      [max]="isTime() ? undefined : latest() || furthest"
      [value]="start()"
      (ionChange)="picked.set($any($event.detail.value))"
    />
    <div class="v-sheet-actions v-two">
      <ion-button fill="outline" (click)="close()">{{ 'DATEPICKER#ACTION#CANCEL' | translate }}</ion-button>
      <ion-button (click)="close(picked())">{{ 'DATEPICKER#ACTION#DONE' | translate }}</ion-button>
    </div>
  `,
  styleUrl: './date-picker.component.css',
})
export class DatePickerComponent {
  private readonly dialog = inject(IonModalToken);
  private readonly translate = inject(TranslatePipe);

  readonly title = input<string>();
  readonly isTime = input(false);
  readonly preferWheel = input(false);
  /** Local time as "YYYY-MM-DDTHH:mm:ss". */
  readonly start = input.required<string>();
  readonly earliest = input(EARLIEST);
  readonly latest = input<string>();

  protected readonly locale = calendarLocale(inject(LanguageService).getCurrentLanguage());
  protected readonly furthest = LATEST;
  protected readonly picked = linkedSignal(() => this.start());

  private readonly calendar = viewChild.required<IonDatetime, ElementRef<HTMLElement>>(IonDatetime, {
    read: ElementRef,
  });

  constructor() {
    const days = () => this.calendar().nativeElement.shadowRoot;
    const observer = new MutationObserver(() => {
      days()?.querySelectorAll('.calendar-day').forEach(markAsPressed);
      // Ionic names its arrows in English.
      days()?.querySelectorAll('.calendar-next-prev ion-button').forEach((arrow, index) => arrow.setAttribute('aria-label', this.translate.transform(ARROWS[index])));
    });
    afterNextRender(() => {
      const root = days();
      if (root) observer.observe(root, { subtree: true, childList: true, attributeFilter: ['class', 'aria-selected'] });
    });
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  protected close(picked?: string): void {
    void this.dialog.dismiss(picked);
  }
}

/** Ionic's grid has Gregorian days in Latin digits whatever the language, so the names around it must too. */
function calendarLocale(language: string): string {
  return `${language === 'en' ? 'en-GB' : language}-u-ca-gregory-nu-latn`;
}

/** Ionic calls the chosen day "selected", which screen readers don't tell of a button. */
function markAsPressed(day: Element): void {
  day.removeAttribute('aria-selected');
  day.setAttribute('aria-pressed', String(day.classList.contains('calendar-day-active')));
}
