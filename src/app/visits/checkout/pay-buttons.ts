import type { Amount } from '../../shared/widgets/display-currency.component';
import type { FootButton } from './pay-footer.component';

/** The ways to pay: `label` is that of the card, and `amount` may stand after it. */
export function payButtons(label: string, canPayWithApple: boolean, amount?: Amount): FootButton<'PAY' | 'APPLEPAY'>[] {
  const buttons: FootButton<'PAY' | 'APPLEPAY'>[] = [
    { action: 'PAY', label, look: 'main', amount },
    { action: 'APPLEPAY', label: 'APPTPREVIEW#ACTIONSHEET#LABEL#PAYWITHAPPLEPAY', look: 'wallet' },
  ];
  return canPayWithApple ? buttons : buttons.slice(0, 1);
}
