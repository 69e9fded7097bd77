import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { alertCircle, calendarOutline, homeOutline, locationOutline, videocamOutline } from 'ionicons/icons';

import { CardTexts } from '../card-texts';
import { ActionButtonsComponent } from '../parts/action-buttons.component';
import { NameLinesComponent } from '../parts/name-lines.component';
import { PaymentStateComponent } from '../parts/payment-state.component';
import { PortraitComponent } from '../parts/portrait.component';
import { TimeLineComponent } from '../parts/time-line.component';
import { CardView } from './card-view';

const PLACE_ICONS: Partial<Record<string, string>> = { VIDEO: videocamOutline, HC: homeOutline };

/** Who, when and where, without a band. */
@Component({
  selector: 'app-compact-card',
  imports: [
    ActionButtonsComponent,
    IonIcon,
    NameLinesComponent,
    PaymentStateComponent,
    PortraitComponent,
    TimeLineComponent,
  ],
  template: `
    @let appt = appointment();
    <div class="who">
      <app-card-portrait [appointment]="appt" />
      <app-name-lines [appointment]="appt" view="CARD" />
      @if (showPayment()) {
        <app-payment-state [appointment]="appt" />
      }
    </div>
    <div class="v-band">
      <span class="fact">
        <ion-icon [icon]="icons.calendarOutline" aria-hidden="true" />
        <app-time-line [appointment]="appt" type="CARD1" />
      </span>
      <span class="fact"><ion-icon [icon]="placeIcon()" aria-hidden="true" />{{ texts.location(appt) }}</span>
    </div>
    @if (buttons().length) {
      <app-action-buttons [appointment]="appt" [buttons]="buttons()" [busy]="busy()" (act)="act.emit($event)" />
    }
    @if (showError()) {
      <p class="fact error"><ion-icon [icon]="icons.alertCircle" aria-hidden="true" />{{ texts.chargeError(appt) }}</p>
    }
  `,
  styleUrl: './white-card.css',
  styles: `
    .v-band,
    .error,
    :host app-action-buttons {
      padding: var(--v-space-3) var(--v-space-4);
    }
    :host app-payment-state {
      flex-direction: column;
      align-items: flex-end;
      gap: var(--v-space-1);
    }
    .v-band ion-icon {
      color: var(--ion-color-primary);
    }
    .error {
      color: var(--ion-color-danger);
    }
  `,
  host: { class: 'v-card' },
})
export class CompactCardComponent extends CardView {
  readonly showPayment = input(false);
  readonly showError = input(false);

  protected readonly texts = inject(CardTexts);
  protected readonly icons = { alertCircle, calendarOutline };

  protected placeIcon(): string {
    return PLACE_ICONS[this.appointment().appointmentType ?? ''] ?? locationOutline;
  }
}
