import type { PayAction } from '../../visits/checkout/checkout';
import { payButtons } from '../../visits/checkout/pay-buttons';
import type { FootButton } from '../../visits/checkout/pay-footer.component';

export type PreviewAction = PayAction | 'CONFIRM';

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
