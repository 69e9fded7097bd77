import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { CalendarComponent } from './calendar.component';

/** The dialog of the date and time fields. */
@Component({
  selector: 'app-date-picker',
  imports: [CalendarComponent, IonButton, TranslatePipe],
  template: `
    <h2 class="v-title">{{ title() | translate }}</h2>
    <!-- A finger that turns a wheel doesn't pull the sheet down. -->
    <app-calendar
      [kind]="kind()"
      [hourCycle]="hourCycle()"
      [preferWheel]="preferWheel()"
      [earliest]="earliest()"
      [latest]="latest()"
      [value]="start()"
      (picked)="picked.set($event)"
      (touchstart)="$event.stopPropagation()"
      (mousedown)="$event.stopPropagation()"
    />
    <div class="v-sheet-actions v-two">
      <ion-button fill="outline" (click)="close()">{{ 'DATEPICKER#ACTION#CANCEL' | translate }}</ion-button>
      <ion-button (click)="close(picked())">{{ 'DATEPICKER#ACTION#DONE' | translate }}</ion-button>
    </div>
  `,
})
export class DatePickerComponent {
  private readonly dialog = inject(IonModalToken);

  readonly title = input<string>();
  readonly kind = input<'date' | 'time' | 'date-time'>('date');
  /** "h12" has morning and evening. */
  readonly hourCycle = input<'h12' | 'h23'>('h23');
  readonly preferWheel = input(false);
  /** Local time as "YYYY-MM-DDTHH:mm:ss". */
  readonly start = input.required<string>();
  readonly earliest = input<string>();
  readonly latest = input<string>();

  protected readonly picked = linkedSignal(() => this.start());

  protected close(picked?: string): void {
    void this.dialog.dismiss(picked);
  }
}
