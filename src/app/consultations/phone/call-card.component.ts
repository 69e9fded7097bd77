import { Component, inject, input } from '@angular/core';

import { MoneyService } from '../../core/language/money.service';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { priceOf } from '../../packages/data/offers';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { SummaryRowComponent } from '../../shared/widgets/summary-row.component';
import { type CallConcept, type CallOffer, foreignPrice } from './call-offers';

/** What a clinic asks for a call. */
@Component({
  selector: 'app-call-price',
  imports: [DisplayCurrencyComponent],
  template: `
    @if (foreignPrice(offer(), ownCurrency); as text) {
      <bdi class="v-strong v-number">{{ text }}</bdi>
    } @else {
      @let price = priceOf(offer());
      <app-display-currency actAmountSize="small" [amount]="price.amount" [actualAmount]="price.former" />
    }
  `,
})
export class CallPriceComponent {
  readonly offer = input.required<CallOffer>();

  protected readonly priceOf = priceOf;
  protected readonly foreignPrice = foreignPrice;
  protected readonly ownCurrency = inject(MoneyService).getCurrency(true);
}

/** The chosen service: what for, which clinic calls, and its price. */
@Component({
  selector: 'app-call-card',
  imports: [CallPriceComponent, MasterTranslatePipe, SummaryRowComponent, TranslatePipe],
  template: `
    <app-summary-row icon="medkit" label="PHCONSULT#CONCEPT#SERVICE#HEAD#LABEL">
      <b class="v-strong">{{ concept().name | translate: 'LANGARRAY' : 'name' }}</b>
      <span class="v-small v-quiet">{{ offer().facilityId | masterTranslate: 'FACNAME' }}</span>
      <app-call-price end [offer]="offer()" />
    </app-summary-row>
  `,
  host: { class: 'v-card v-rows' },
})
export class CallCardComponent {
  readonly concept = input.required<CallConcept>();
  readonly offer = input.required<CallOffer>();
}
