import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { checkmarkCircle } from 'ionicons/icons';
import type { LoyaltyCoupon } from '../../core/flows/charge.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';

/** A coupon's face: its value on the stub, beside it what it is. */
@Component({
  selector: 'app-coupon-ticket',
  imports: [DisplayCurrencyComponent, IonIcon, TranslatePipe],
  template: `
    <span class="stub">
      <app-display-currency [amount]="coupon().cashDiscount" amountSize="inherit" theme="inherit" />
      <small>{{ 'OFF' | translate }}</small>
    </span>
    <span class="text">
      <b class="v-strong">{{ coupon().desc | translate: 'LANGARRAY' : 'name' : null : coupon().couponTitle }}</b>
      <span class="v-small"
        ><bdi>{{ coupon().couponSequenceNo }}</bdi></span
      >
    </span>
    @if (coupon().selected) {
      <ion-icon [icon]="checkmarkCircle" aria-hidden="true" />
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      flex-wrap: wrap;
      gap: var(--v-space-2) var(--v-space-4);
      min-height: 64px;
    }
    .stub {
      display: grid;
      justify-items: center;
      min-width: 5.5rem;
      padding-inline-end: var(--v-space-4);
      border-inline-end: 2px dashed var(--stub, var(--ion-border-color));
      font: var(--v-type-title);
    }
    small {
      font: var(--v-type-caption);
    }
    .text {
      display: grid;
      flex: 1 1 7rem;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    ion-icon {
      flex: none;
      font-size: 26px;
    }
  `,
})
export class CouponTicketComponent {
  readonly coupon = input.required<LoyaltyCoupon>();
  protected readonly checkmarkCircle = checkmarkCircle;
}
