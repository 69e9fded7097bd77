import { payButtons } from '../../visits/checkout/pay-buttons';
import type { FootButton } from '../../visits/checkout/pay-footer.component';
import type { PackageAction } from './package-checkout';

interface FootFacts {
  /** All is chosen, and what it costs can be seen. */
  isOpen: boolean;
  isMove: boolean;
  isSubService: boolean;
  canPay: boolean;
  applePay: boolean;
}

/** The ways on from a package's booking. */
export function footButtons(facts: FootFacts): FootButton<PackageAction>[] {
  const { isOpen, isMove, isSubService, canPay, applePay } = facts;
  const one = (action: PackageAction, label: string): FootButton<PackageAction>[] => [{ action, label, look: 'main' }];
  if (!isOpen) return [];
  if (isMove) return one('RESCHEDULE', 'HEALTH_PKG_CRM#ACTIONBUTTON#RESCHEDULE');
  if (isSubService) return one('BOOK', 'HEALTHPKG#ACTIONBUTTON#BOOKSUBSERVICE');
  if (!canPay) return one('BOOK', 'HEALTH_PKG_CRM#ACTIONBUTTON#REQUEST');
  return payButtons('HEALTH_PKG_CRM#ACTIONBUTTON#PAY', applePay);
}
