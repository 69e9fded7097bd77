import { Component, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { PayFooterComponent, type FootButton } from '../../visits/checkout/pay-footer.component';
import { PriceBreakdownComponent, type PriceRow } from '../../visits/checkout/price-breakdown.component';
import { FacilityClock } from '../../visits/times/facility-clock';
import { ApplePay } from '../../core/device/apple-pay';
import { FinishedFlow } from '../../core/navigation/finished-flow';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DayPipe } from '../../shared/pipes/moment';
import { Prompts } from '../../shared/prompts/prompts';
import { PageComponent } from '../../shared/widgets/page.component';
import { RecommendedFlowStore } from '../data/recommended-flow.store';
import { OrderRowsComponent } from '../preview/order-rows.component';
import { ServiceBlocksComponent, type ServiceBlock } from '../preview/service-blocks.component';
import { type RecommendedOrder, isOrder, timedDirectives } from './order';
import { type ReviewAction, doctorOf, policyRows, reviewBlocks, reviewButtons, reviewRows } from './order-view';
import { RecommendedCheckout } from './recommended-checkout';

/** The checkout of recommended services. */
@Component({
  selector: 'app-doc-rec-service-review',
  imports: [
    OrderRowsComponent,
    PageComponent,
    PayFooterComponent,
    PriceBreakdownComponent,
    ServiceBlocksComponent,
    TranslatePipe,
  ],
  providers: [RecommendedCheckout],
  templateUrl: './doc-rec-service-review.page.html',
})
export class DocRecServiceReviewPage {
  protected readonly checkout = inject(RecommendedCheckout);
  private readonly clock = inject(FacilityClock);
  private readonly applePay = inject(ApplePay);
  private readonly prompts = inject(Prompts);
  private readonly navigation = inject(NavController);
  private readonly finished = inject(FinishedFlow);
  private readonly day = inject(DayPipe);

  /** The flow's own record; nothing after a reload. */
  protected readonly order?: RecommendedOrder;
  private canPayWithApple = false;

  protected readonly doctorOf = doctorOf;
  protected readonly rowsOf = reviewRows;

  constructor() {
    const flow = inject(RecommendedFlowStore).getAllDoctorRecommendedServices();
    if (isOrder(flow)) this.order = flow;
    else void this.navigation.navigateRoot('/app', { replaceUrl: true });
    this.applePay.canMakeAppePayPayment().subscribe((able) => (this.canPayWithApple = able));
  }

  /** What has been booked isn't to be chosen again. */
  protected goBack(): void {
    if (this.checkout.isOver()) void this.finished.leave();
  }

  protected policyRows(visit: RecommendedOrder['selectedEncounter']): PriceRow[] {
    return policyRows({ ...visit, insValidTo: this.day.transform(visit.insValidTo) });
  }

  protected headingOf(order: RecommendedOrder): string {
    return timedDirectives(order).length
      ? 'DOCTOR#SERVICE#LIST#HEADER#CONFIRM#APPT'
      : 'ER#SERVICE#LIST#HEADER#CONFIRM#SERVICE';
  }

  protected blocksOf(order: RecommendedOrder): ServiceBlock[] {
    return reviewBlocks(order, {
      today: this.clock.today(order.selectedEncounter.facilityId),
      isSuggested: !!order.isRecommended,
      canChangeTime: !this.checkout.isDone && !this.checkout.isUnread(order),
    });
  }

  protected buttonsOf(order: RecommendedOrder): FootButton<ReviewAction>[] {
    if (!this.checkout.isDone) return reviewButtons(order, this.canPayWithApple);
    return [{ action: 'HOME', label: 'FINDDOC#SUCCESS#BUTTON#BACKTOHOME', look: 'main' }];
  }

  protected act(order: RecommendedOrder, action: ReviewAction): void {
    if (action === 'HOME') void this.navigation.navigateRoot('/app/home');
    else void this.checkout.act(order, action);
  }

  protected changeRecommendedTime(order: RecommendedOrder, code: string): void {
    if (this.checkout.isBusy()) return;
    // It may have been about the time.
    this.checkout.problem = undefined;
    order.changeRecommendSlot = code;
    void this.navigation.navigateForward('/doc-rec-service-slots');
  }

  protected openViewServiceDtl(doctorService: object): void {
    void this.prompts.open({ type: 'DOCRECSERVICEDETAILS', doctorService });
  }
}
