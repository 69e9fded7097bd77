import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { cartOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

/** Leads to the pharmacy's page, which a browser opens only with a tap. Closes with true to go there. */
@Component({
  selector: 'app-pharmacy-link-modal',
  imports: [IonButton, IonIcon, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="PRESCRIPTION#CART#SUFFIX" (closed)="close(false)" />
    <section class="v-notice">
      <span class="v-empty-arch"><ion-icon [icon]="cartOutline" aria-hidden="true" /></span>
      <p>{{ 'PRESCRIPTION#CART#READY' | translate }}</p>
    </section>
    <div class="v-sheet-actions">
      <ion-button expand="block" (click)="close(true)">{{ 'PRESCRIPTION#CART#OPEN' | translate }}</ion-button>
    </div>
  `,
})
export class PharmacyLinkModalComponent {
  static readonly dialogLabel = 'PRESCRIPTION#CART#SUFFIX';

  private readonly sheet = inject(IonModalToken);
  protected readonly cartOutline = cartOutline;

  protected close(goesOn: boolean): void {
    void this.sheet.dismiss(goesOn);
  }
}
