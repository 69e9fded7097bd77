import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';

import { Loaders } from '../app/core/http/loaders';
import { Sheets } from '../app/core/ui/sheets';
import { Toasts } from '../app/core/ui/toasts';
import { AlterFilterComponent } from '../app/shared/prompts/alter-filter.modal';
import { BiometricAlertComponent } from '../app/shared/prompts/biometric-alert.component';
import { ErrorNotice } from '../app/core/notices/error-notice';
import { ERROR_SCREENS, ErrorScreenType } from '../app/core/notices/error-screens';
import { LinkInsuranceAlertComponent } from '../app/shared/prompts/link-insurance-alert.component';
import { NpsRatingComponent } from '../app/shared/prompts/nps-rating.component';
import { SubSpecialitesListComponent } from '../app/shared/widgets/sub-specialites-list.component';

const SUB_SPECIALITIES = [
  ['Heart rhythm', 'نظم القلب'],
  ['Heart failure', 'قصور القلب'],
].map(([en, ar]) => ({
  value: [
    { locale: 'en', name: en },
    { locale: 'ar', name: ar },
  ],
}));
const FILTER = ['REMINDER', 'UPDATE', 'ANNOUNCEMENT'].map((item) => ({
  name: `ALERT#FILTER#MODAL#ITEM#${item}`,
  checked: true,
}));

@Component({
  selector: 'app-prompts-page',
  imports: [IonButton, IonContent, IonFooter],
  template: `
    <ion-content>
      <div class="v-stack" style="padding-top: 20px">
        @for (entry of entries; track entry[0]) {
          <ion-button size="small" class="v-soft" (click)="show(entry[1])">{{ entry[0] }}</ion-button>
        }
        <output>{{ outcome }}</output>
      </div>
    </ion-content>
    <ion-footer class="v-foot">
      <ion-button fill="outline">Pay later</ion-button>
      <ion-button>Pay now</ion-button>
    </ion-footer>
  `,
})
export class PromptsPage {
  private readonly sheets = inject(Sheets);
  private readonly toasts = inject(Toasts);
  private readonly notice = inject(ErrorNotice);

  private readonly loaders = inject(Loaders);

  protected outcome = '';
  protected readonly entries: [name: string, open: () => Promise<unknown>][] = [
    ...(Object.keys(ERROR_SCREENS) as ErrorScreenType[]).map((type): [string, () => Promise<unknown>] => [
      type,
      async () => (await this.notice.present(type)).closed,
    ]),
    ['No way on', async () => (await this.notice.present('CONTENTERROR', { hideHome: true })).closed],
    ['Biometric sign-in', () => this.sheets.open(BiometricAlertComponent, { sheildAuthEnable: true })],
    ['Biometric offer', () => this.sheets.open(BiometricAlertComponent)],
    ['Link insurance', () => this.sheets.open(LinkInsuranceAlertComponent)],
    ['Rating', () => this.sheets.open(NpsRatingComponent)],
    ['Sub-specialities', () => this.sheets.open(SubSpecialitesListComponent, { subSpecialities: SUB_SPECIALITIES })],
    ['Filter', () => this.sheets.open(AlterFilterComponent, { filterdata: FILTER }, { dismissible: true })],
    ['Toast', () => this.toasts.presentToast('Event added to calendar')],
    ['Danger toast', () => this.toasts.presentDangerToast('This time is no longer free. Choose another one.')],
    ['Spinner', () => this.busy('/patients/list')],
    ['Slow lookup', () => this.busy('/getinsuranceDetails')],
    ['Confirmed', () => this.toasts.getToastOnPosition('NPSRATING#HEADER#TITLE#RATEUS')],
  ];

  private async busy(url: string): Promise<void> {
    const stop = this.loaders.start(url, {});
    await new Promise((done) => setTimeout(done, 8000));
    stop();
  }

  protected async show(open: () => Promise<unknown>): Promise<void> {
    this.outcome = JSON.stringify(await open()) ?? 'closed without an outcome';
  }
}
