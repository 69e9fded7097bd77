import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { warningOutline } from 'ionicons/icons';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** The price has changed under the coupons, so they are gone. */
@Component({
  selector: 'app-reselect-coupons',
  imports: [IonButton, IonIcon, TranslatePipe],
  template: `
    <div class="v-notice">
      <span class="v-empty-arch warning"><ion-icon [icon]="warningOutline" aria-hidden="true" /></span>
      <h2>{{ 'COUPON#MODAL#TITLE#RESELECT' | translate }}</h2>
      <p>{{ 'COUPON#MODAL#MESSAGE#RESELECT' | translate }}</p>
    </div>
    <div class="v-sheet-actions">
      <ion-button (click)="closed.emit()">{{ 'COUPON#LABEL#RESELECT#CONTINUE' | translate }}</ion-button>
    </div>
  `,
})
export class ReselectCouponsComponent {
  readonly closed = output();
  protected readonly warningOutline = warningOutline;
}
