import { Component, computed, inject, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { FailureNotices } from '../../core/http/failure-notices';
import { PermissionService } from '../../core/permissions/permission.service';
import { SessionEvents } from '../../core/session/session-events';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { LoyaltyConsent } from './loyalty-consent';
import { ActionDirective } from '../../shared/directives/action.directive';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { NoDataComponent } from '../../shared/widgets/no-data.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { ExternalProfileService } from '../../core/requests/external-profile.service';
import { LoyaltyService } from '../price/loyalty.service';
import { CouponList } from './coupon-list';
import { CouponTicketComponent } from './coupon-ticket.component';
import { CouponsLoadingComponent } from './coupons-loading.component';
import { PointsCardComponent } from './points-card.component';

/** The person's own points and coupons, to look at. */
@Component({
  selector: 'app-my-coupons',
  imports: [
    ActionDirective,
    CouponTicketComponent,
    CouponsLoadingComponent,
    IonButton,
    LoadStateComponent,
    NoDataComponent,
    PageComponent,
    PointsCardComponent,
    TranslatePipe,
  ],
  templateUrl: './my-coupons.component.html',
  styles: `
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
    .v-stack > h2 {
      margin-top: var(--v-space-2);
    }
    ion-button {
      margin-top: var(--v-space-4);
    }
  `,
})
export class MyCouponsComponent {
  readonly closed = output();

  private readonly loyalty = inject(LoyaltyService);
  private readonly list = inject(CouponList);
  private readonly profiles = inject(ExternalProfileService);
  private readonly loyaltyConsent = inject(LoyaltyConsent);
  private readonly events = inject(SessionEvents);
  private readonly failures = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);

  private readonly showDurevizPoints = !!inject(PermissionService).canViewOption('SHOWDUREVIZPOINTS');
  private readonly asksForConsent = inject(ProviderSettings).asksForConsent();

  protected readonly profile = new Load(() => this.profiles.getUserProfile());
  protected readonly points = new Load(() => this.loyalty.getPointsInfo({ getFamilyPoints: true }));
  protected readonly coupons = new Load(() => this.list.getCouponDetails('VIEWONLY'));

  /** Without a profile there is no card, but the points still count for the exchange. */
  protected readonly hasCard = computed(() => this.showDurevizPoints && !!this.profile.value()?.gender);
  protected readonly availablePoints = computed(() => this.points.value()?.availablePoints ?? undefined);
  protected readonly needsConsent = computed(() => !this.profile.value()?.marketingConsent && this.asksForConsent);
  protected readonly expiring = computed(() => {
    const value = Number(this.points.value()?.expiryDetails?.value);
    if (!this.profile.value()?.marketingConsent || !(value > 0)) return undefined;
    return { expiry_points: this.translate.transform(value, 'NUMBERS') };
  });

  constructor() {
    this.profile.load();
    this.points.load();
    this.coupons.load();
  }

  protected readonly durevizConsent = async (): Promise<void> => {
    const tell = this.failures.unlessTold({ evenMuted: true });
    const withdrawFailures = this.toasts.failuresUntilNow();
    try {
      await this.loyaltyConsent.give();
      withdrawFailures();
      this.profile.refresh();
      this.events.initAction();
    } catch (failure) {
      tell(GENERAL_MESSAGE, failure);
    }
  };
}
