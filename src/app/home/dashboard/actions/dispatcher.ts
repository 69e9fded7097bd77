import { Injectable, Injector, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { OwnCoupons } from '../../../visits/discounts/own-coupons.modal';
import { MasterDataState } from '../../../core/master/master-data.state';
import { SamePage } from '../../../core/navigation/same-page';
import { SignInRedirect } from '../../../core/navigation/sign-in-redirect';
import { AnalyticsPort } from '../../../core/platform/analytics';
import { LinkedPatients } from '../../../core/session/linked-patients';
import { SessionStore } from '../../../core/session/session.store';
import { Toasts } from '../../../core/ui/toasts';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { PromptsOnUse } from '../../../shared/prompts/prompts-on-use';
import { DashboardState } from '../dashboard.state';
import { ACTIONS, type ActionOptions, type ActionStep } from './action-table';
import { BookingStart } from './booking-start';
import type { OpenHomePackage } from '../../../packages/open-home-package';

/** Performs the action codes of the home page, wherever they come from: taps, returning pages, links. */
@Injectable()
export class Dispatcher {
  private readonly navigation = inject(NavController);
  private readonly session = inject(SessionStore);
  private readonly signIn = inject(SignInRedirect);
  private readonly analytics = inject(AnalyticsPort);
  private readonly masterData = inject(MasterDataState);
  private readonly coupons = inject(OwnCoupons);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private readonly booking = inject(BookingStart);
  private readonly family = inject(LinkedPatients);
  private readonly dashboard = inject(DashboardState);
  private readonly prompts = inject(PromptsOnUse);
  private readonly samePage = inject(SamePage);
  private readonly injector = inject(Injector);

  private readonly steps: Record<ActionStep, (options?: ActionOptions) => void> = {
    videoBooking: (options) => this.booking.handleVideoNavigation(options?.deeplink),
    clinicBooking: (options) => this.booking.handleHospitalNavigation(options?.deeplink),
    facilityInformation: () => this.handleHospitalInfo(),
    registration: () => this.openRegisterPatient(),
    signIn: () => this.signinNavigation(),
    loyaltyPoints: () => void this.coupons.open(),
    linkedReport: (options) => void this.openLinkedReport(options),
    homeCare: () => void this.introduceHomeCare(),
    packageList: (options) => void this.openPackages((packages) => packages.openList(options)),
    package: (options) => void this.openPackages((packages) => packages.openHealthPackage(options?.action?.data)),
  };

  navigate(code: string | null | undefined, payload?: unknown): void {
    if (!code) return;
    this.dashboard.enableAlertOnSignUp = false;
    this.dashboard.firstTimeActionCompleted = true;
    const action = ACTIONS.get(code);
    if (!action) return;
    if (action.needsSignIn && !this.session.getIsLoggedIn()) return this.signinNavigation(code);

    if (action.event) this.analytics.analyticsTrackEvent(...action.event);
    const options = (payload ?? undefined) as ActionOptions | undefined;
    if ('step' in action) this.steps[action.step](options);
    else void this.navigation.navigateForward(action.route, action.extras?.(options));
  }

  /** The code is performed after the sign-in, without its options. */
  signinNavigation(code?: string): void {
    void this.signIn.open(code ? { navigate: code } : undefined);
  }

  private handleHospitalInfo(): void {
    const profiles = this.masterData.getFacilityProfiles() ?? [];
    if (profiles.length > 1) void this.navigation.navigateForward('/hospital-information');
    else void this.navigation.navigateForward('/hospital-details', { info: { facilityData: profiles[0] } });
  }

  private async openPackages(open: (packages: OpenHomePackage) => void): Promise<void> {
    const isHere = this.samePage.fromNow();
    const { OpenHomePackage: opener } = await import('../../../packages/open-home-package');
    if (isHere()) open(this.injector.get(opener));
  }

  /** Once in each run of the app. */
  private async introduceHomeCare(): Promise<void> {
    if (!this.session.getStorage('HHCareConsent')) {
      if (!(await this.prompts.open({ type: 'HOMECAREINTRO' }))) return;
      this.session.setStorage('HHCareConsent', true);
    }
    void this.navigation.navigateForward('/home-care-service-location');
  }

  private async openLinkedReport(options: ActionOptions = {}): Promise<void> {
    const { OpenLinkedReport } = await import('../../../reports/open-linked-report');
    await this.injector.get(OpenLinkedReport).openReportFromReportId(options);
  }

  private openRegisterPatient(): void {
    if (!this.family.canDisableRegister()) return void this.navigation.navigateForward('/register-patient');
    void this.toasts.presentDangerToast(this.translate.transform('DASHBOARD#CLICK#REGISTER#DISABLED#LIMIT#EXCEED'));
  }
}
