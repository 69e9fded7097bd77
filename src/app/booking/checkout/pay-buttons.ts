import type { FootButton } from './pay-footer.component';

/** The ways to pay: `label` is that of the card. */
export function payButtons(label: string, canPayWithApple: boolean): FootButton<'PAY' | 'APPLEPAY'>[] {
  const buttons: FootButton<'PAY' | 'APPLEPAY'>[] = [
    { action: 'PAY', label, look: 'main' },
    { action: 'APPLEPAY', label: 'APPTPREVIEW#ACTIONSHEET#LABEL#PAYWITHAPPLEPAY', look: 'wallet' },
  ];
  return canPayWithApple ? buttons : buttons.slice(0, 1);
}
