import { Component, type DoCheck, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import type { CatalogueList } from '../data/catalogue-list';
import { type HomeCareOffering, totalCost } from '../../visits/appointments/offering';
import { CartListComponent } from './cart-list.modal';

/** The foot of a catalogue, once something is in the cart. */
@Component({
  selector: 'app-cart-foot',
  imports: [DisplayCurrencyComponent, IonButton, TranslatePipe],
  template: `
    @let cart = list().cart;
    <!-- Another filter empties the cart: then the foot is gone, and with it what would tell so. -->
    <p class="v-hidden" aria-live="polite">
      @if (wasFilled && !cart.length) {
        {{ 0 | translate: 'COUNTED' : 'HOMECARE_SERVDTL#LABEL#TESTS' }}
      }
    </p>
    @if (cart.length) {
      <footer class="v-foot">
        <p class="v-strong" role="status">
          {{ cart.length | translate: 'COUNTED' : 'HOMECARE_SERVDTL#LABEL#TESTS' }}
        </p>
        <button type="button" class="v-link" (click)="openCartModal()">
          {{ 'HOMECARE_SERVDTL#LABEL#VIEW_CART' | translate }}
        </button>
        <app-display-currency [amount]="totalCost(cart)" amountSize="large" theme="black" />
        <ion-button (click)="continue.emit()">{{ 'HOMECARE_SERVDTL#ACTION#BUTTON#CONTINUE' | translate }}</ion-button>
      </footer>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .v-foot {
      align-items: center;
    }
    app-display-currency {
      margin-inline-start: auto;
    }
    .v-foot > ion-button {
      flex-basis: 100%;
    }
  `,
})
export class CartFootComponent implements DoCheck {
  readonly list = input.required<CatalogueList>();
  readonly continue = output();

  private readonly sheets = inject(Sheets);

  protected readonly totalCost = totalCost;
  /** Else each catalogue would begin by telling that nothing is in the cart yet. */
  protected wasFilled = false;

  ngDoCheck(): void {
    this.wasFilled ||= !!this.list().cart.length;
  }

  protected async openCartModal(): Promise<void> {
    const { cart } = this.list();
    const inputs = { filterdata: structuredClone(cart), totalServiceCost: totalCost(cart) };
    const left = await this.sheets.open<HomeCareOffering[]>(CartListComponent, inputs, { dismissible: true });
    if (left) this.list().putIntoCart(left);
  }
}
