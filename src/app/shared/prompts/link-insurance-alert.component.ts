import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../widgets/sheet-header.component';

export interface LinkInsuranceOutcome {
  action: 'CLOSE' | 'LINK_INSURANCE' | 'DONT_SHOW_AGAIN';
}

/** Invites a patient who pays cash to link an insurance policy. */
@Component({
  selector: 'app-link-insurance-alert',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="LINKINSURANCEALERT#HEADER#TITLE#LINKINSURANCE" (closed)="close('CLOSE')" />
    <section class="v-notice">
      <img src="./assets/icon/insurance/policy_manage.svg" alt="" width="200" height="160" />
      <p>{{ 'LINKINSURANCEALERT#CONTENT#PARA#LINKINSURANCE' | translate }}</p>
    </section>
    <footer class="v-sheet-actions">
      <ion-button expand="block" (click)="close('LINK_INSURANCE')">
        {{ 'LINKINSURANCEALERT#FOOTER#BTN#LINK' | translate }}
      </ion-button>
      <ion-button expand="block" fill="outline" (click)="close('DONT_SHOW_AGAIN')">
        {{ 'LINKINSURANCEALERT#FOOTER#BTN#DONTSHOWAGAIN' | translate }}
      </ion-button>
    </footer>
  `,
})
export class LinkInsuranceAlertComponent {
  static readonly dialogLabel = 'LINKINSURANCEALERT#HEADER#TITLE#LINKINSURANCE';

  private readonly sheet = inject(IonModalToken);

  protected close(action: LinkInsuranceOutcome['action']): void {
    void this.sheet.dismiss({ action } satisfies LinkInsuranceOutcome);
  }
}
