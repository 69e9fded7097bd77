import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { filterOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { SearchPipe } from '../../shared/pipes/lists/search';
import { HomeCareServiceListPipe } from '../../shared/pipes/text';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { HomeCareResolver } from '../data/home-care-flow.store';
import { SAMPLE_CHIPS, SAMPLE_SERVICE_TYPES, type SampleServiceType } from './service-type-samples';

/** A sample: the kinds of a service, of which one is chosen before its time. No page opens it yet. */
@Component({
  selector: 'app-home-care-service-type',
  imports: [
    DisplayCurrencyComponent,
    HomeCareServiceListPipe,
    IonIcon,
    PageComponent,
    SearchFieldComponent,
    SearchPipe,
    TranslatePipe,
  ],
  template: `
    <app-page heading="Physiotherapy">
      <div class="search">
        <app-search-field
          [placeholder]="'HOMECARE#SEARCH#PLACEHOLDER#SERVICE' | translate"
          (searched)="searchText = $event"
        />
        <button type="button" class="v-icon-round" [attr.aria-label]="'ALERT#FILTER#MODAL#TITLE#FILTER' | translate">
          <ion-icon [icon]="icons.filterOutline" aria-hidden="true" />
        </button>
      </div>
      <ul class="chips">
        @for (chip of chips; track chip.code) {
          <li class="v-chip">{{ chip.desc }}</li>
        }
      </ul>
      <h2>{{ 'HOMECARE#SEARCH#TYPE#ALL#SERVICE' | translate }}</h2>
      @let found = services | search: searchText : 'title' : 'LANGARRAY' : 'name';
      <div class="v-stack">
        @for (type of found | homeCareServiceList: indexIn(found); track type.amount) {
          <section class="v-card">
            <button type="button" class="title v-strong" (click)="selectService(type)">
              {{ getServiceName(type) }}
              <app-display-currency [amount]="type.amount" amountSize="inherit" theme="black" />
            </button>
            <p class="v-small">
              {{ type.desc }}
              <button type="button" class="v-link" (click)="setIndexValue(type === expanded ? undefined : type)">
                {{
                  (type === expanded ? 'HOMECARE#SEARCH#TYPE#READ#LESS' : 'HOMECARE#SEARCH#TYPE#READ#MORE') | translate
                }}
              </button>
            </p>
          </section>
        }
      </div>
    </app-page>
  `,
  styles: `
    .search,
    .chips {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
    }
    app-search-field {
      flex: 1;
      min-width: 0;
    }
    .chips {
      margin: var(--v-space-3) 0;
      padding: 0;
      overflow-x: auto;
      list-style: none;
    }
    h2 {
      margin-bottom: var(--v-space-3);
    }
    .title {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: 0 var(--v-space-3);
      width: 100%;
      min-height: var(--v-target);
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      text-align: start;
    }
  `,
})
export class HomeCareServiceTypePage {
  private readonly resolver = inject(HomeCareResolver);
  private readonly navigation = inject(NavController);
  private readonly translate = inject(TranslatePipe);

  protected readonly chips = SAMPLE_CHIPS;
  protected readonly services = SAMPLE_SERVICE_TYPES;
  protected readonly icons = { filterOutline };
  protected searchText = '';
  protected expanded?: SampleServiceType;

  constructor() {
    this.resolver.updateFlowResources('hhcConsulationFlow', true);
  }

  protected indexIn(shown: SampleServiceType[]): number | undefined {
    return this.expanded && shown.indexOf(this.expanded);
  }

  protected getServiceName({ title }: SampleServiceType): string {
    return this.translate.transform(title, 'LOCALE', 'name');
  }

  protected setIndexValue(type?: SampleServiceType): void {
    this.expanded = type;
  }

  protected selectService(type: SampleServiceType): void {
    this.resolver.updateFlowResources('selectedServiceType', type);
    this.resolver.updateFlowResources('selectedServiceTypeTitle', this.getServiceName(type));
    void this.navigation.navigateForward('/home-care-appointment-details');
  }
}
