import { Component, effect, computed, inject, untracked, viewChild } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { of } from 'rxjs';

import { PayFooterComponent } from '../../visits/checkout/pay-footer.component';
import { ApplePay } from '../../core/device/apple-pay';
import { Steps } from '../../core/http/steps';
import { NavParams } from '../../core/navigation/nav-params';
import { PermissionService } from '../../core/permissions/permission.service';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { CartFootComponent } from '../../home-care/catalogue/cart-foot.component';
import { OfferingListComponent } from '../../home-care/catalogue/offering-list.component';
import { Load } from '../../shared/widgets/load-state/load';
import { PageComponent } from '../../shared/widgets/page.component';
import type { ClinicServiceDirective, ClinicServiceOptions } from '../data/clinic-service.types';
import { serviceGroups } from '../data/service-groups';
import { EmergencyCheckout } from '../emergency/emergency-checkout';
import { EmergencyDoctorsComponent } from '../emergency/emergency-doctors.component';
import { EmergencyFlow } from '../emergency/emergency-flow';
import { EmergencyPrice } from '../emergency/emergency-price';
import type { ErDoctor } from '../emergency/emergency.types';
import { LocationCheck } from '../emergency/location-check';
import { AddServiceSteps } from './add-service-steps';
import { type PreviewAction, previewButtons } from './preview-buttons';
import { ServiceCharges } from './service-charges';
import { ServiceCheckout } from './service-checkout';
import { ServiceFlow } from './service-flow';
import { ClinicServiceGroupsComponent } from './service-groups.component';
import { ClinicServicePreviewComponent } from './service-preview.component';
import { ClinicServiceSlotsComponent } from './service-slots.component';
import { ServiceTimes } from './service-times';

/** Books a clinic service, or checks in at the emergency room. */
@Component({
  selector: 'app-clinic-add-service',
  imports: [
    CartFootComponent,
    ClinicServiceGroupsComponent,
    ClinicServicePreviewComponent,
    ClinicServiceSlotsComponent,
    EmergencyDoctorsComponent,
    OfferingListComponent,
    PageComponent,
    PayFooterComponent,
    TranslatePipe,
  ],
  providers: [
    AddServiceSteps,
    EmergencyCheckout,
    EmergencyFlow,
    EmergencyPrice,
    LocationCheck,
    ServiceCharges,
    ServiceCheckout,
    ServiceFlow,
    ServiceTimes,
    Steps,
  ],
  templateUrl: './clinic-add-service.page.html',
})
export class ClinicAddServicePage {
  private readonly steps = inject(AddServiceSteps);
  protected readonly services = inject(ServiceFlow);
  protected readonly serviceCharges = inject(ServiceCharges);
  protected readonly serviceCheckout = inject(ServiceCheckout);
  protected readonly emergency = inject(EmergencyFlow);
  protected readonly emergencyPrice = inject(EmergencyPrice);
  protected readonly emergencyCheckout = inject(EmergencyCheckout);
  private readonly clinics = inject(ExpressClinicsService);
  private readonly applePay = inject(ApplePay);
  private readonly navigation = inject(NavController);
  private readonly taps = inject(Steps);
  private readonly frame = viewChild(PageComponent);

  protected readonly addServiceApptFlow = this.steps.addServiceApptFlow;
  protected readonly canDisplayErVisit = !!inject(PermissionService).canViewOption('ENABLEERSERVICE');
  /** What home has handed over. */
  protected readonly navParams = inject(NavParams).take<{ options?: ClinicServiceOptions }>()?.options ?? {};
  protected readonly allAdditionalServices = new Load(() => this.getAdditionalServices());
  protected readonly additionalServices = computed(
    () => this.navParams.services ?? serviceGroups(this.allAdditionalServices.value() ?? []),
  );
  private allowApplePay = false;

  constructor() {
    this.allAdditionalServices.load();
    this.applePay.canMakeAppePayPayment().subscribe((able) => (this.allowApplePay = able));
    if (this.navParams.erVisit) void this.initLocationCheck();
    let shown = this.addServiceApptFlow();
    effect(() => {
      const step = this.addServiceApptFlow();
      if (step !== shown) untracked(() => this.frame()?.showFromTop());
      shown = step;
    });
  }

  protected next(entry: ClinicServiceDirective): Promise<void> {
    return this.taps.alone(() => this.services.next(entry, this.allAdditionalServices.value() ?? []));
  }

  protected initLocationCheck(): Promise<void> {
    return this.taps.alone(() => this.emergency.begin());
  }

  protected choosePatient(doctor: ErDoctor): Promise<void> {
    return this.taps.alone(() => this.emergency.choosePatient(doctor));
  }

  /** The checkout on the last step, with its price and the choice that it is for. */
  protected preview() {
    if (this.addServiceApptFlow() !== 'SRVPREVIEW') return undefined;
    const { visit } = this.emergency;
    const { order } = this.services;
    if (visit) {
      const checkout = this.emergencyCheckout;
      return {
        visit,
        price: this.emergencyPrice,
        checkout,
        heading: checkout.headingOf(visit),
        isUnread: checkout.isUnread(visit),
        submit: (action: PreviewAction) => checkout.act(visit, action),
      };
    }
    if (!order) return undefined;
    const checkout = this.serviceCheckout;
    return {
      order,
      price: this.serviceCharges,
      checkout,
      heading: checkout.headingOf(order),
      isUnread: checkout.isUnread(order),
      submit: async (action: PreviewAction) => {
        if ((await checkout.act(order, action)) === 'TIME') this.services.replaceTakenTime();
      },
    };
  }

  protected footButtons(netPayable: number | undefined, isDone: boolean) {
    return previewButtons(netPayable, this.allowApplePay, isDone);
  }

  protected goHome(): void {
    void this.navigation.navigateRoot('/app');
  }

  protected isBusy(): boolean {
    return this.serviceCheckout.isBusy() || this.emergencyCheckout.isBusy();
  }

  protected navBack(): void {
    const step = this.addServiceApptFlow();
    if (this.isBusy()) return;
    if (step === 'ERPRACTSELECT') this.emergency.leave();
    else if (step === 'SRVSELECT') this.services.leave();
    else if (step === 'SRVSLOTSELECT') this.steps.show('SRVSELECT');
    else if (step !== 'SRVPREVIEW') return;
    else if (this.serviceCheckout.isDone || this.emergencyCheckout.isDone) this.goHome();
    else if (this.emergency.visit) this.emergency.goBack();
    else if (this.serviceCheckout.paymentError) this.goHome();
    else this.services.changeDateTime();
  }

  private getAdditionalServices() {
    const { services, allServices } = this.navParams;
    if (services && allServices) return of(structuredClone(allServices));
    return this.clinics.getAdditionalServices<ClinicServiceDirective>(null, true);
  }
}
