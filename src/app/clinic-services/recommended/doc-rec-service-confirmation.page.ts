import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { NavController } from '@ionic/angular/nav-controller';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { RecommendedFlowStore } from '../data/recommended-flow.store';
import { OrderRowsComponent } from '../preview/order-rows.component';
import { ServiceBlocksComponent, type ServiceBlock } from '../preview/service-blocks.component';
import { type RecommendedOrder, isOrder, timedDirectives } from './order';
import { orderBlocks } from './order-view';

export type RecommendedResult = 'VIEW_APPT' | 'HOME' | 'RETRY';

const NOT_BOOKED = 'FINDDOC#SUCCESS#HEADER#FAILURE_MSG';

/** Label key of the heading, which also names the dialog. */
export function resultHeading({ selectedEncounter, totalServiceCost }: RecommendedOrder): string {
  if (!selectedEncounter.paymentError) return 'DOCREC#SERVICE#SUCCESS#LABEL#APPT#SUCCESS';
  return totalServiceCost ? 'DEPOSIT#SUCCESS#HEADER#FAILURE_MSG' : NOT_BOOKED;
}

/** How the booking of recommended services has ended. The review opens it as a sheet and follows the word that it closes with. */
@Component({
  selector: 'app-doc-rec-service-confirmation',
  imports: [IonButton, OrderRowsComponent, ServiceBlocksComponent, TranslatePipe],
  templateUrl: './doc-rec-service-confirmation.page.html',
  styleUrls: ['../../visits/checkout/appointment-success.modal.css', './doc-rec-service-confirmation.page.css'],
})
export class DocRecServiceConfirmationPage {
  private readonly sheet = inject(IonModalToken, { optional: true });

  private readonly flow = inject(RecommendedFlowStore).getAllDoctorRecommendedServices();

  protected readonly order = isOrder(this.flow) ? this.flow : undefined;
  protected readonly blocks: ServiceBlock[] = this.order
    ? orderBlocks(this.order).map((block) => ({ ...block, hint: this.hintFor(block) }))
    : [];
  protected readonly canView = !!this.order && timedDirectives(this.order).length > 0;
  protected readonly headingOf = resultHeading;
  protected readonly notBooked = NOT_BOOKED;

  constructor() {
    const navigation = inject(NavController);
    // Opened by its address, and not as a sheet: nothing has ended.
    if (!this.sheet) void navigation.navigateRoot('/app', { replaceUrl: true });
  }

  protected navigate(word: RecommendedResult): void {
    void this.sheet?.dismiss(word);
  }

  /** Nobody has to arrive early for what isn't booked. */
  private hintFor({ time }: ServiceBlock): string | undefined {
    if (!time) return 'ER#SERVICE#CONFIRMATION#LABEL#MSG';
    return this.order?.selectedEncounter.paymentError ? undefined : 'DOC#REC#SERVICE#CONFIRMATION#LABEL#MSG';
  }
}
