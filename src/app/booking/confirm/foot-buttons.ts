import type { FootButton } from '../checkout/pay-footer.component';
import type { ChargeState } from './booking-charges';
import type { BookingAction } from './booking-payment';

export type FootAction = BookingAction | 'CHECK' | 'VIEW_APPT' | 'HOME' | 'NAVBACK' | 'NEW';

export interface FootFacts {
  booked: boolean;
  /** A payment's outcome isn't known. */
  unread: boolean;
  state: ChargeState;
  moving: boolean;
  canPay: boolean;
  canPayLater: boolean;
  applePay: boolean;
  canView: boolean;
}

const BUTTONS: Record<FootAction, Omit<FootButton, 'action'>> = {
  PAYLATER: { label: 'FINDDOC#CONFIRM#BUTTON#CONTINUEPAYLATER', look: 'other' },
  PAY: { label: 'FINDDOC#CONFIRM#BUTTON#CONTINUEPAY', look: 'main' },
  APPLEPAY: { label: 'APPTPREVIEW#ACTIONSHEET#LABEL#PAYWITHAPPLEPAY', look: 'wallet' },
  BOOK: { label: 'FINDDOC#CONFIRM#BUTTON#CONTINUEBOOK', look: 'main' },
  RESCHEDULE: { label: 'FINDDOC#CONFIRM#BUTTON#RESCHEDULE', look: 'main' },
  CHECK: { label: 'FINDDOC#CONFIRM#BUTTON#CHECKPAYMENT', look: 'main' },
  NAVBACK: { label: 'POLICYNVFDATE#BUTTON#SELECTEARLYDATE', look: 'main' },
  NEW: { label: 'POLICYNVFDATE#BUTTON#CANCELAPPT', look: 'other' },
  VIEW_APPT: { label: 'FINDDOC#SUCCESS#BUTTON#VIEW_APPT', look: 'main' },
  HOME: { label: 'FINDDOC#SUCCESS#BUTTON#BACKTOHOME', look: 'other' },
};

/** The ways on from the confirmation page, in their order on the screen. */
export function footButtons(facts: FootFacts): FootButton<FootAction>[] {
  return footActions(facts).map((action) => ({ action, ...BUTTONS[action] }));
}

function footActions(facts: FootFacts): FootAction[] {
  if (facts.booked) return facts.canView ? ['HOME', 'VIEW_APPT'] : ['HOME'];
  if (facts.unread) return ['CHECK'];
  if (facts.state === 'COMPLETERESCHEDULEERROR') return ['NAVBACK', 'NEW'];
  if (facts.state !== 'COMPLETE') return [];
  if (facts.moving) return ['RESCHEDULE'];
  if (!facts.canPay) return ['BOOK'];
  const actions: FootAction[] = facts.canPayLater ? ['PAYLATER', 'PAY'] : ['PAY'];
  return facts.applePay ? [...actions, 'APPLEPAY'] : actions;
}
