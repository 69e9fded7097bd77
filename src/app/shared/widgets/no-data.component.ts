import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PermissionService } from '../../core/permissions/permission.service';
import { ExternalPagesPort } from '../../core/platform/external-pages';
import { TranslatePipe } from '../../core/translate/translate.pipe';

const NO_APPOINTMENTS = 'NODATA#LABEL#UPCOMINGAPPT';

/** What a list shows when it is empty; the coupon list also offers to exchange loyalty points. */
@Component({
  selector: 'app-no-data',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    @switch (source()) {
      @case ('UPCOMINGAPPT') {
        <p class="line">{{ noAppointments }}</p>
      }
      @case ('COUPONS') {
        <div class="v-empty">
          <img src="./assets/icon/emptywallet.svg" alt="" width="120" height="120" />
          <p class="v-strong">{{ 'NO_DATA_FOUND_TITLE' | translate }}</p>
          @if (canExchange()) {
            <p class="v-small v-quiet">{{ 'NO#DATA#EXCHANGE#DUREVIZ#POINTS#VORAN#PHARMACY#APP' | translate }}</p>
            @if (exchangeLink) {
              <ion-button fill="outline" expand="block" (click)="exchange()">
                <ion-icon slot="start" src="./assets/icon/dureviz-icon.svg" aria-hidden="true" />
                {{ 'NO#DATA#EXCHANGE#COUPONS' | translate }}
              </ion-button>
            }
          }
        </div>
      }
      @default {
        <div class="v-empty">
          <img src="./assets/icon/no-data.svg" alt="" width="120" height="120" />
          <p class="v-strong">{{ 'NO_DATA_FOUND_TITLE' | translate }}</p>
          <p class="v-small v-quiet">{{ 'NO_DATA_FOUND_SUBTITLE' | translate }}</p>
        </div>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      align-content: center;
      min-height: 70%;
    }
    :host(.full) {
      min-height: 100%;
    }
    :host(.half) {
      min-height: 50%;
    }
    :host(.text) {
      min-height: 0;
    }
    .line {
      font: var(--v-type-strong);
      color: var(--ion-color-primary);
      text-align: center;
    }
    ion-button {
      width: 100%;
      margin-top: var(--v-space-4);
    }
  `,
  host: { '[class]': 'height()' },
})
export class NoDataComponent {
  readonly source = input<string>();
  readonly pointsView = input(false);
  readonly availablePoints = input<number>();

  private readonly permissions = inject(PermissionService);
  private readonly browser = inject(ExternalPagesPort);

  private readonly label = inject(TranslatePipe).transform(NO_APPOINTMENTS);
  /** In English where the label tables don't know this text. */
  protected readonly noAppointments = this.label === NO_APPOINTMENTS ? 'No upcoming appointments' : this.label;

  private readonly minimumPoints = this.permissions.canViewOption('MINIMUMEXCHANGEELIGIBLEDUREVIZPOINTS');
  protected readonly exchangeLink = this.permissions.canViewOption('EXCHANGECOUPONSLINK');

  protected readonly height = computed(() => {
    if (this.source() === 'UPCOMINGAPPT') return 'text';
    return this.source() !== 'COUPONS' ? '' : this.pointsView() ? 'half' : 'full';
  });
  protected readonly canExchange = computed(() => {
    const points = this.availablePoints();
    return !!points && !!this.minimumPoints && points >= Number(this.minimumPoints);
  });

  protected exchange(): void {
    this.browser.open(String(this.exchangeLink), '_system');
  }
}
