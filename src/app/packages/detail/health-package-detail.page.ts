import { Component, inject } from '@angular/core';
import type { ViewDidEnter, ViewWillEnter } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { informationCircleOutline } from 'ionicons/icons';

import { Steps } from '../../core/http/steps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { markupDirection } from '../../core/util/markup-direction';
import { HomeCareService } from '../../home-care/data/home-care.service';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import { PackageServiceComponent } from '../../shared/prompts/bodies/package-service.component';
import { DisplayCurrencyComponent } from '../../shared/widgets/display-currency.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { priceOf } from '../data/offers';
import { PackageModesComponent } from '../package-modes.component';
import { PackagePurchase } from './package-purchase';
import { indicatorOf } from './workflow';

/** What a package holds and costs. */
@Component({
  selector: 'app-health-package-dtl',
  imports: [
    DisplayCurrencyComponent,
    IonButton,
    IonIcon,
    OwnOrderPipe,
    PackageModesComponent,
    PackageServiceComponent,
    PageComponent,
    TranslatePipe,
  ],
  providers: [PackagePurchase, Steps],
  templateUrl: './health-package-detail.page.html',
  styleUrl: './health-package-detail.page.css',
})
export class HealthPackageDetailPage implements ViewWillEnter, ViewDidEnter {
  private readonly homeCare = inject(HomeCareService);
  private readonly navigation = inject(NavController);
  protected readonly purchase = inject(PackagePurchase);

  protected readonly selectedPackage = this.purchase.opened?.selectedPackage;
  protected readonly services = this.selectedPackage?.packageDtls?.servicesApplicable ?? [];
  protected readonly packageIndicator = indicatorOf(this.selectedPackage);
  protected readonly requirePreconsultation = this.selectedPackage?.packageDtls?.preConsultationRequired === 'Y';
  protected readonly price = priceOf(this.selectedPackage?.facilities?.[0]);
  protected readonly infoIcon = informationCircleOutline;
  protected readonly markupDirection = markupDirection;

  ionViewWillEnter(): void {
    if (!this.selectedPackage) void this.navigation.navigateRoot('/app');
  }

  /** When a home can't be served, the page of the visit's place leads back here, and a clinic is offered. */
  ionViewDidEnter(): void {
    if (!this.selectedPackage || this.homeCare.getNavfromHomecaretoPackage() !== this.selectedPackage) return;
    this.homeCare.setNavfromHomecaretoPackage(undefined);
    this.purchase.startAtClinic();
  }
}
