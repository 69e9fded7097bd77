import { inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { CheckoutRun, type Order, type OrderEnd } from '../../booking/checkout/checkout-run';
import { OneAtATime } from '../../booking/checkout/one-at-a-time';
import { payButtons } from '../../booking/checkout/pay-buttons';
import type { FootButton } from '../../booking/checkout/pay-footer.component';

/** "CHECK" reads a payment whose outcome isn't known. */
export type PreviewAction = 'PAY' | 'APPLEPAY' | 'CONFIRM' | 'CHECK';

/** The ways on from a price; none before there is one. */
export function previewButtons(netPayable: number | undefined, applePay: boolean): FootButton<PreviewAction>[] {
  if (netPayable === undefined) return [];
  if (netPayable) return payButtons('ERVISIT#ACTIONBUTTON#PAYCONFIRM', applePay);
  return [{ action: 'CONFIRM', label: 'ERVISIT#ACTIONBUTTON#CONFIRM#SERVICE', look: 'main' }];
}

/** Pays for what the last step shows, or books it without paying: once, whatever becomes of the answer. */
export abstract class PreviewCheckout<Choice> extends OneAtATime<PreviewAction> {
  protected readonly run = inject(CheckoutRun);
  protected readonly navigation = inject(NavController);

  /** The last try has made what was asked for. */
  isDone = false;

  /** Money may have been taken: nothing else is offered until that is known. */
  isUnread(choice: Choice): boolean {
    return this.busy === 'CHECK' || this.run.isUnread(this.orderOf(choice));
  }

  submitRequest(choice: Choice, action: PreviewAction): Promise<void> {
    return this.alone(action, async () => {
      this.isDone = false;
      const isCheck = action === 'CHECK';
      const end = await (isCheck ? this.run.check(this.orderOf(choice)) : this.start(choice, action));
      this.isDone = end.end === 'done';
      await this.take(choice, end);
    });
  }

  protected abstract orderOf(choice: Choice): Order;
  protected abstract start(choice: Choice, action: Exclude<PreviewAction, 'CHECK'>): Promise<OrderEnd>;
  protected abstract take(choice: Choice, end: OrderEnd): Promise<void>;
}
