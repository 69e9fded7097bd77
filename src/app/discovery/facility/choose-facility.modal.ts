import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { type Amount, DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

interface Choice {
  facilityId: string;
}

/** One of the facilities that offer a package or service. Closes with its record, or with nothing. */
@Component({
  selector: 'app-choose-facility-modal',
  imports: [DisplayCurrencyComponent, IonButton, MasterTranslatePipe, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="SELECT_FACILITY#MODAL#TITLE#SELCETFACILITY" (closed)="close()" />
    <fieldset>
      <legend class="v-quiet">{{ 'SELECT_FACILITY#LABEL#AVAILABLE#FACILITY' | translate }}</legend>
      @for (facility of facilities(); track $index) {
        <label class="v-row">
          <span class="v-grow v-strong">
            {{ facility.facilityId | masterTranslate: 'FACNAME' }}
            @if (priceAt()?.(facility.facilityId); as price) {
              <app-display-currency
                displayDirection="row"
                actAmountSize="small"
                [amount]="price.amount"
                [actualAmount]="price.former"
              />
            }
            @if (isHeldAt()?.(facility.facilityId)) {
              <span class="notice">{{ 'SELECT_PAT#MODAL#DES#THE#PATIENT#HASACTIVE#PACKAGE' | translate }}</span>
            }
          </span>
          <input
            type="radio"
            name="facility"
            [checked]="facility.facilityId === chosenId()"
            (change)="chosenId.set(facility.facilityId)"
          />
        </label>
      }
    </fieldset>
    @if (showButtons()) {
      <div class="v-sheet-actions">
        <ion-button (click)="confirm()">{{ 'SELECT_FACILITY#OPTION#BUTTON#CONTINUE' | translate }}</ion-button>
      </div>
    }
  `,
  styles: `
    fieldset {
      min-width: 0;
      margin: 0;
      padding: 0;
      border: 0;
    }
    legend {
      padding: 0 0 var(--v-space-2);
    }
    .v-grow {
      display: flex;
      flex-wrap: wrap;
      justify-content: space-between;
      column-gap: var(--v-space-3);
    }
    .notice {
      flex-basis: 100%;
      color: var(--ion-color-warning);
      font: var(--v-type-small);
    }
    input {
      flex: none;
      width: 26px;
      height: 26px;
      margin: 0;
      border-radius: 50%;
      box-shadow: inset 0 0 0 2px var(--v-control);
      appearance: none;
    }
    input:checked {
      box-shadow: inset 0 0 0 8px var(--ion-color-primary);
    }
  `,
})
export class ChooseFacilityModalComponent {
  static readonly dialogLabel = 'SELECT_FACILITY#MODAL#TITLE#SELCETFACILITY';

  private readonly sheet = inject(IonModalToken);

  readonly facilities = input<Choice[]>([]);
  /** Where what it costs depends on the facility. */
  readonly priceAt = input<(facilityId: string) => { amount?: Amount; former?: Amount }>();
  /** Where the patient has the package already: they are told before they buy it again. */
  readonly isHeldAt = input<(facilityId: string) => boolean>();
  readonly showButtons = input(true);
  readonly selectedFacility = input<Choice | string | null>();

  protected readonly chosenId = linkedSignal(() => {
    const selected = this.selectedFacility();
    return typeof selected === 'string' ? selected : selected?.facilityId;
  });

  protected confirm(): void {
    this.close(this.facilities().findLast(({ facilityId }) => facilityId === this.chosenId()));
  }

  protected close(facility?: Choice): void {
    void this.sheet.dismiss(facility);
  }
}
