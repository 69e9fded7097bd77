import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronForward } from 'ionicons/icons';

import { ApptChargePipe } from '../../visits/price/doctor-fee';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { DayChipsComponent } from '../availability/day-chips.component';
import { WeekdayChipsComponent, type WorkingDays } from '../availability/weekday-chips.component';
import type { ListedDoctor } from '../chooser.types';
import { portraitOf } from './portrait';

/** A doctor in a list; with the charge and the free days where the list knows them. */
@Component({
  selector: 'app-doctor-card',
  imports: [ApptChargePipe, DayChipsComponent, DisplayCurrencyComponent, IonIcon, TranslatePipe, WeekdayChipsComponent],
  template: `
    <button type="button" class="v-card" [attr.aria-current]="isCurrent() || null" (click)="chosen.emit()">
      <span class="top">
        <img class="v-arch" alt="" loading="lazy" [src]="picture() || portraitOf(doctor())" />
        <span class="text">
          <span class="v-strong">{{ heading() || (doctor().resourceName | translate: 'LANGARRAY' : 'name') }}</span>
          <span class="v-small v-quiet"
            ><bdi>{{ subtitle() }}</bdi></span
          >
          @if (place()) {
            <span class="v-small v-quiet">{{ place() }}</span>
          }
          @if (chargeFor(); as type) {
            @let charge = doctor() | apptCharge: type : 'CHARGE';
            @let reduced = numberOf(doctor() | apptCharge: type : 'DISCOUNTCHARGE');
            @if (charge !== false) {
              <app-display-currency
                class="v-small"
                displayDirection="inline"
                amountSize="small"
                actAmountSize="small"
                [theme]="reduced ? 'app' : 'black'"
                [amount]="reduced || charge"
                [actualAmount]="reduced ? charge : null"
              />
            }
          }
        </span>
        <ion-icon name="chevron-forward" aria-hidden="true" />
      </span>
      @if (dates(); as week) {
        <app-day-chips [doctor]="doctor()" [dates]="week" />
      } @else if (weekdays(); as days) {
        <app-weekday-chips [days]="days" />
      }
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      /* A list may lay a control of its own over the foot. */
      padding-block: 14px var(--card-foot, 14px);
      transition: background var(--v-fast);
    }
    button:active {
      background: var(--v-mist);
    }
    button[aria-current] {
      border-color: var(--ion-color-primary);
      box-shadow: inset 0 0 0 1px var(--ion-color-primary);
    }
    .top {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2) 14px;
      position: relative;
      padding-inline-end: var(--v-space-6);
    }
    img {
      width: 60px;
    }
    .text {
      display: flex;
      flex: 1 1 7rem;
      flex-direction: column;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    ion-icon {
      position: absolute;
      top: 26px;
      inset-inline-end: 0;
      color: var(--v-text-3);
      font-size: 20px;
    }
    app-day-chips,
    app-weekday-chips {
      margin-top: var(--v-space-3);
    }
  `,
})
export class DoctorCardComponent {
  readonly doctor = input.required<ListedDoctor>();
  /** In the place of the doctor's own name and portrait, where a list shows one doctor's clinics. */
  readonly heading = input<string>();
  readonly picture = input<string>();
  readonly subtitle = input<string>();
  readonly place = input<string>();
  /** Chosen earlier in this booking. */
  readonly isCurrent = input(false);
  /** The appointment type whose charge is shown. */
  readonly chargeFor = input<string>();
  readonly dates = input<string[]>();
  /** The days on which the doctor works, where no free days are known. */
  readonly weekdays = input<WorkingDays>();
  readonly chosen = output();

  protected readonly portraitOf = portraitOf;
  /** Some servers write "0" where nothing comes off. */
  protected readonly numberOf = Number;

  constructor() {
    addIcons({ chevronForward });
  }
}
