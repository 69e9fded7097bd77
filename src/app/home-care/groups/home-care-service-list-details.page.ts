import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { HomeCareResolver } from '../data/home-care-flow.store';
import { HomeCareService } from '../data/home-care.service';
import { ServiceChoice } from './service-choice';

/** One service in the provider's words. The way on leads to a doctor first. No page opens it yet. */
@Component({
  selector: 'app-home-care-service-list-details',
  imports: [IonButton, PageComponent, TranslatePipe],
  providers: [ServiceChoice],
  template: `
    <app-page [heading]="selectedService.service ?? ''">
      <div class="v-markup" [innerHTML]="selectedService.serviceTemplate"></div>
      <div foot class="v-foot">
        <ion-button (click)="chooseFlow()">{{ 'HOMECARE_SERV_LIST#DETAIL#TITLE#CONTINUE' | translate }}</ion-button>
      </div>
    </app-page>
  `,
})
export class HomeCareServiceListDetailsPage {
  private readonly flow = inject(HomeCareResolver);
  private readonly choice = inject(ServiceChoice);
  private readonly navigation = inject(NavController);

  protected readonly selectedService = inject(HomeCareService).getSelectedservice();

  ionViewWillEnter(): void {
    const isOpened = this.flow.getFlowResources() && this.selectedService.directiveCode;
    if (!isOpened) void this.navigation.navigateRoot('/app');
  }

  protected chooseFlow(): void {
    void this.choice.choose(this.selectedService, { alwaysAsksPayment: true, asksAgain: true });
  }
}
