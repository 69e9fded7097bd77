import { inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { CheckoutRun, type Order, type OrderEnd } from '../../visits/checkout/checkout-run';
import { OneAtATime } from '../../visits/checkout/one-at-a-time';
import { payButtons } from '../../visits/checkout/pay-buttons';
import type { FootButton } from '../../visits/checkout/pay-footer.component';

/** "CHECK" reads a payment whose outcome isn't known. */
export type PreviewAction = 'PAY' | 'APPLEPAY' | 'CONFIRM' | 'CHECK';

const NOT_PAID = 'DEPOSIT#SUCCESS#HEADER#FAILURE_MSG';

/** The ways on from a price; none before there is one. Once all is done, only the way home is left. */
export function previewButtons(
  netPayable: number | undefined,
  applePay: boolean,
  isDone: boolean,
): FootButton<PreviewAction | 'HOME'>[] {
  if (isDone) return [{ action: 'HOME', label: 'FINDDOC#SUCCESS#BUTTON#BACKTOHOME', look: 'main' }];
  if (netPayable === undefined) return [];
  if (netPayable) return payButtons('ERVISIT#ACTIONBUTTON#PAYCONFIRM', applePay);
  return [{ action: 'CONFIRM', label: 'ERVISIT#ACTIONBUTTON#CONFIRM#SERVICE', look: 'main' }];
}

/** Pays for what the last step shows, or books it without paying: once, whatever becomes of the answer. */
export abstract class PreviewCheckout<Choice> extends OneAtATime<PreviewAction> {
  protected readonly run = inject(CheckoutRun);
  protected readonly navigation = inject(NavController);

  /** What was asked for has been made: nothing is left to pay or to change. */
  isDone = false;
  /** Label key, for then. */
  abstract readonly doneText: string;

  /** Money may have been taken: nothing else is offered until that is known. */
  isUnread(choice: Choice): boolean {
    return this.busy === 'CHECK' || this.run.isUnread(this.orderOf(choice));
  }

  async submitRequest(choice: Choice, action: PreviewAction): Promise<void> {
    if (!this.isDone) await this.alone(action, () => this.attempt(choice, action));
  }

  protected async attempt(choice: Choice, action: PreviewAction): Promise<void> {
    const isCheck = action === 'CHECK';
    const end = await (isCheck ? this.run.check(this.orderOf(choice)) : this.start(choice, action));
    this.isDone = end.end === 'done';
    const news = this.isDone ? this.doneText : end.end === 'declined' ? NOT_PAID : undefined;
    if (end.end === 'open' || (await this.page.inFront(news))) await this.take(choice, end);
  }

  protected abstract orderOf(choice: Choice): Order;
  protected abstract start(choice: Choice, action: Exclude<PreviewAction, 'CHECK'>): Promise<OrderEnd>;
  protected abstract take(choice: Choice, end: OrderEnd): Promise<void>;
}
