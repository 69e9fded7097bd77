import { NgTemplateOutlet } from '@angular/common';
import { Component, type TemplateRef, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { arrowForward } from 'ionicons/icons';

import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { priceOf } from '../../../packages/data/offers';
import { OpenPackage } from '../../../packages/open-package';
import { AppointmentFilterPipe } from './appointment-filter';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { DisplayCurrencyComponent } from '../../../shared/widgets/display-currency.component';
import { SubjectComponent } from '../../../shared/widgets/subject.component';
import { Dispatcher } from '../actions/dispatcher';
import { DashboardState } from '../dashboard.state';

/** A row of health packages that goes on sideways. */
@Component({
  selector: 'app-packages-card',
  imports: [
    AppointmentFilterPipe,
    DisplayCurrencyComponent,
    IonIcon,
    NgTemplateOutlet,
    OwnOrderPipe,
    SubjectComponent,
    TranslatePipe,
  ],
  template: `
    @let settings = config();
    @if (item().header) {
      <ng-container [ngTemplateOutlet]="header()" />
    }
    @let list = state.healthPackages | appointmentFilter: settings.filters;
    @if (list.length || (settings.viewShowAll && state.healthPackages.length)) {
      <ul class="tiles" [style]="settings.style">
        @for (entry of list; track entry.concept.code) {
          @let offer = entry.concept.facilities?.[0];
          <li>
            <button type="button" class="tile" (click)="opener.open(entry.concept)">
              <img
                alt=""
                loading="lazy"
                [src]="(entry.concept.detail | translate: 'LANGARRAY' : 'imageURL') || placeholder"
              />
              <span class="name v-strong">{{
                (entry.concept.name | translate: 'LANGARRAY' : 'name') || entry.concept.code | ownOrder
              }}</span>
              @if (offer && !settings.hideCurrency) {
                @let price = priceOf(offer);
                <app-display-currency
                  displayDirection="row"
                  amountSize="small"
                  actAmountSize="small"
                  [amount]="price.amount"
                  [actualAmount]="price.former"
                />
              }
            </button>
          </li>
        }
        @if (settings.viewShowAll) {
          <li class="all">
            <button type="button" class="tile" (click)="dispatcher.navigate('HEALTHPACKAGES')">
              <span class="v-icon-round"><ion-icon class="flip-rtl" [icon]="arrow" aria-hidden="true" /></span>
              <span class="v-small-strong"
                >{{ 'HEALTHPACK#MORE#LABEL#SEEALL' | translate
                }}<app-subject [of]="['DEFAULT#GROUP#HEADER#HEALTHPACKAGES' | translate]"
              /></span>
            </button>
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './tiles.css',
})
export class PackagesCardComponent {
  readonly item = input.required<DashboardElement>();
  /** Draws the element's own header. */
  readonly header = input.required<TemplateRef<unknown>>();

  protected readonly state = inject(DashboardState);
  protected readonly opener = inject(OpenPackage);
  protected readonly dispatcher = inject(Dispatcher);
  protected readonly config = computed(() => this.item().config ?? {});
  protected readonly priceOf = priceOf;
  protected readonly placeholder = './assets/icon/dashboard/package-placeholder.png';
  protected readonly arrow = arrowForward;
}
