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

import { PICKER_TEXTS } from '../../../core/constants/picker-texts';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

/** Without them the picker would offer no year after this one. */
const EARLIEST = '1900-01-01';
const LATEST = '2120-12-31';

/** The dialog of the date and time fields. */
@Component({
  selector: 'app-date-picker',
  imports: [IonButton, IonDatetime, TranslatePipe],
  template: `
    <h2 class="v-title">{{ title() | translate }}</h2>
    <ion-datetime
      locale="en-GB"
      hourCycle="h23"
      size="cover"
      [firstDayOfWeek]="0"
      [presentation]="isTime() ? 'time' : 'date'"
      [preferWheel]="preferWheel()"
      [min]="isTime() ? undefined : earliest()"
      [max]="isTime() ? undefined : latest() || furthest"
      [value]="start()"
      (ionChange)="picked.set($any($event.detail.value))"
    />
    <div class="v-sheet-actions v-two">
      <ion-button fill="outline" (click)="close()">{{ texts.cancelText }}</ion-button>
      <ion-button (click)="close(picked())">{{ texts.doneText }}</ion-button>
    </div>
  `,
  styleUrl: './date-picker.component.css',
})
export class DatePickerComponent {
  private readonly dialog = inject(IonModalToken);

  readonly title = input<string>();
  readonly isTime = input(false);
  readonly preferWheel = input(false);
  /** Local time as "YYYY-MM-DDTHH:mm:ss". */
  readonly start = input.required<string>();
  readonly earliest = input(EARLIEST);
  readonly latest = input<string>();

  protected readonly texts = PICKER_TEXTS;
  protected readonly furthest = LATEST;
  protected readonly picked = linkedSignal(() => this.start());

  private readonly calendar = viewChild.required<IonDatetime, ElementRef<HTMLElement>>(IonDatetime, {
    read: ElementRef,
  });

  constructor() {
    const days = () => this.calendar().nativeElement.shadowRoot;
    const observer = new MutationObserver(() => days()?.querySelectorAll('.calendar-day').forEach(markAsPressed));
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

/** Ionic calls the chosen day "selected", which screen readers don't tell of a button. */
function markAsPressed(day: Element): void {
  day.removeAttribute('aria-selected');
  day.setAttribute('aria-pressed', String(day.classList.contains('calendar-day-active')));
}
