import type { FootButton } from '../../visits/checkout/pay-footer.component';
import type { PriceRow } from '../../visits/checkout/price-breakdown.component';
import { amountOf, exact, sumOf } from '../../visits/price/charge-details';
import { type HomeCareTask, type TaskService } from '../data/home-care.types';
import { isRecurring } from '../../visits/appointments/offering';
import { stateOf } from '../data/order-state';

type Amount = number | string;

/** "BOOK" leads to the free times. */
export type TaskAction = 'BOOK' | 'PAY' | 'CONFIRM' | 'APPLEPAY';

export interface TaskNotice {
  /** Label key. */
  label: string;
  /** Stands before the text. */
  count?: number;
  tone: 'success' | 'warning' | 'danger';
}

/** What the order's state alone doesn't tell. */
export interface TaskFacts {
  /** For a series: at least one of its visits has a time. */
  hasTime: boolean;
  /** The visits of a series have been laid out, with or without a time. */
  hasVisits: boolean;
  /** Another visit of a series that has been paid for. */
  isFurtherVisit: boolean;
  /** The present price is on the screen. */
  hasPrice: boolean;
  allowApplePay: boolean;
}

export const isApproved = ({ insStatus }: TaskService) => !!insStatus?.toLowerCase().includes('approved');
export const isDeclined = ({ insStatus }: TaskService) => !!insStatus?.toLowerCase().includes('rejected');

export function removeService(service: TaskService): void {
  Object.assign(service, { added: false, disabled: true, showAllButton: false, payWithCash: false });
}

/** Takes a removed service into the order again. One that the insurer has declined is then paid in cash. */
export function addService(service: TaskService): void {
  Object.assign(service, { added: true, disabled: false, showAllButton: false, payWithCash: true });
}

/** Once a single visit has its time, only what the insurer knows of is still listed. */
export function shownServices(task: HomeCareTask, isFixed: boolean, isMove: boolean): TaskService[] {
  const { isEmpty, isPartial } = stateOf(task);
  const services = task.services ?? [];
  if (!isFixed || (!isMove && (isRecurring(task) || (!isEmpty && !isPartial)))) return services;
  return services.filter((service) => service.insStatus && (service.added || !isDeclined(service)));
}

/** What a service costs the patient, and what his insurer pays of it; nothing where that isn't settled. */
export function priceOf(service: TaskService, isMove: boolean): { amount?: Amount | null; approved?: Amount | null } {
  const { copayAmount, approvedAmount, serviceCost } = service;
  const approved = isGiven(approvedAmount) ? approvedAmount : undefined;
  if (isMove) return { amount: isApproved(service) ? copayAmount : serviceCost, approved };
  if (!amountOf(copayAmount)) return { amount: serviceCost, approved };
  return service.insStatus ? { amount: copayAmount } : {};
}

/** The services that are ordered and have a price for the patient. */
export function countedServices(task: HomeCareTask): TaskService[] {
  const { isPartial } = stateOf(task);
  return (task.services ?? []).filter(
    (service) =>
      service.added && (!isPartial || isApproved(service) || service.payWithCash || service.isAdditionalCharges),
  );
}

export function getTotalServiceCost(task: HomeCareTask): number {
  return sumOf(countedServices(task), ({ serviceCost }) => serviceCost);
}

/** Of what is insured the patient's share, or what the insurer leaves of the price; of all else the whole price. */
export function getPatientPayable(task: HomeCareTask): number {
  if (isCovered(task)) return 0;
  const services = countedServices(task);
  const insured = services.filter((service) => isInsured(task, service));
  const others = services.filter((service) => !insured.includes(service));
  const due = sumOf(insured, (service) => shareOf(service, unapproved(service)));
  const rest = sumOf(others, (service) => shareOf(service, service.serviceCost));
  if (insured.every((service) => isGiven(service.copayAmount) || amountOf(service.approvedAmount))) {
    return exact(due + rest);
  }
  // Some servers name the share of the whole order, and not that of each service.
  const serviceCost = sumOf(insured, (service) => service.serviceCost);
  const share = amountOf(task.copayAmount) || unapproved({ approvedAmount: task.approvedAmount, serviceCost });
  return exact(Math.min(due, share) + rest);
}

function shareOf({ copayAmount }: TaskService, otherwise?: Amount): Amount | undefined {
  const share = isGiven(copayAmount) ? (amountOf(copayAmount) ?? 0) : -1;
  return share >= 0 ? share : otherwise;
}

/** What the insurer leaves of a price where he names only what he pays. */
function unapproved({ approvedAmount, serviceCost }: Pick<TaskService, 'approvedAmount' | 'serviceCost'>): number {
  return Math.max(0, (amountOf(serviceCost) ?? 0) - (amountOf(approvedAmount) ?? 0));
}

/** The insurer pays for it, if perhaps not for all of it. */
function isInsured(task: HomeCareTask, service: TaskService): boolean {
  const { isApproved: isOrderApproved, isPartial, isRejected, isPending, awaitsPayment } = stateOf(task);
  if (isPartial) return isApproved(service);
  return (isOrderApproved || awaitsPayment) && !isRejected && !isPending && !isDeclined(service);
}

export function noticesOf(task: HomeCareTask): TaskNotice[] {
  const state = stateOf(task);
  if (state.awaitsPayment) return [];
  const notices: [boolean, TaskNotice][] = [
    [state.isPending, { label: 'HC_TASKINFO#CONFIRM#LABEL#INS_ALRT', tone: 'warning' }],
    [state.isApproved && !state.isPartial, { label: 'HC_TASKINFO#CONFIRM#LABEL#INS_APPROVE_ALRT', tone: 'success' }],
    [state.isRejected, { label: 'HC_TASKINFO#CONFIRM#LABEL#INS_REJECT_ALRT', tone: 'danger' }],
    [
      state.isPartial,
      { label: 'HC_TASKINFO#CONFIRM#LABEL#INS_PARTIAL_APPROVE_ALRT', count: leftOut(task), tone: 'warning' },
    ],
  ];
  return notices.filter(([holds]) => holds).map(([, notice]) => notice);
}

/** What the patient pays. */
export function payableRow(task: HomeCareTask): PriceRow {
  return { label: 'HC_TASKINFO#LABEL#PATIENT_PAYABLE', amount: getPatientPayable(task), total: true };
}

export function priceRowsOf(task: HomeCareTask): PriceRow[] {
  const { isPending, isRejected } = stateOf(task);
  const byInsurance = task.billingCategory?.toLowerCase() === 'insurance';
  const charge = getTotalServiceCost(task);
  const total = payableRow(task);
  const payer = byInsurance && !isPending && task.payerGroupCode;
  const rows: [unknown, PriceRow][] = [
    [charge, { label: 'HC_TASKINFO#LABEL#SERVICE_CHG', amount: charge }],
    [charge, { label: 'HC_TASKINFO#LABEL#TOTAL_SERVICE_CHG', amount: charge }],
    [
      true,
      {
        label: 'HC_TASKINFO#LABEL#PAYMENT_CAT',
        textKey: byInsurance && !isRejected ? 'HC_TASKINFO#LABEL#INSURANCE' : 'HC_TASKINFO#LABEL#CASH',
      },
    ],
    [payer, { label: 'HC_TASKINFO#LABEL#PAYER', text: task.payerGroupCode }],
    [
      payer && isGiven(task.approvedAmount),
      { label: 'HC_TASKINFO#LABEL#PAYER_APPROVED', amount: task.approvedAmount ?? undefined },
    ],
    [!isPending && total.amount, total],
  ];
  return rows.filter(([shown]) => shown).map(([, row]) => row);
}

export function buttonsOf(task: HomeCareTask, facts: TaskFacts): FootButton<TaskAction>[] {
  if (!task.services?.length && !facts.isFurtherVisit) return [];
  const shown = isRecurring(task) ? seriesActions(task, facts) : visitActions(task, facts);
  return shown.map(([action, label], index) => ({
    action,
    label,
    look: action === 'APPLEPAY' ? 'wallet' : index ? 'other' : 'main',
  }));
}

type Offer = [TaskAction, label: string];

const BOOK: Offer = ['BOOK', 'HC_TASKINFO#ACTION#BUTTON#CONT_TO_BOOK'];
const PAY: Offer = ['PAY', 'HC_TASKINFO#ACTION#BUTTON#PAY_CONFIRM'];
const PAY_CASH: Offer = ['PAY', 'HC_TASKINFO#ACTION#BUTTON#PROCEED_WITH_CASH'];
const CONFIRM: Offer = ['CONFIRM', 'HC_TASKINFO#ACTION#BUTTON#CONFIRM'];
const APPLE_PAY: Offer = ['APPLEPAY', 'APPTPREVIEW#ACTIONSHEET#LABEL#PAYWITHAPPLEPAY'];

function visitActions(task: HomeCareTask, { hasTime, hasPrice, allowApplePay }: TaskFacts): Offer[] {
  const state = stateOf(task);
  const payable = getPatientPayable(task);
  if (!countedServices(task).length) return [];
  // The insurer may pay for all of it.
  if (!hasTime) return !state.isUnderApproval && (payable || state.isApproved) ? [BOOK] : [];

  if (isCovered(task)) return [CONFIRM];
  // Before the price is there, nothing to pay may only mean that nobody knows.
  if (!hasPrice) return [];
  // What he has removed may have been all that costs him anything.
  if (!payable) return state.isApproved ? [CONFIRM] : [];
  const isPrivate = state.isEmpty || state.isRejected || state.isPending;
  const pay = isPrivate && !state.isApproved && !state.awaitsPayment ? PAY_CASH : PAY;
  return [pay, ...(allowApplePay ? [APPLE_PAY] : [])];
}

function seriesActions(task: HomeCareTask, { hasTime, hasVisits, hasPrice, isFurtherVisit }: TaskFacts): Offer[] {
  if (isFurtherVisit && hasTime) return [CONFIRM];
  const payable = getPatientPayable(task);
  const mayBeFree = task.copayAmount !== undefined || stateOf(task).isApproved;
  if (!countedServices(task).length) return [];
  if (!hasVisits) return payable || mayBeFree ? [BOOK] : [];
  if (!hasTime) return [];
  if (isCovered(task)) return [CONFIRM];
  // An order that names neither share nor total costs what the page shows.
  if (!hasPrice) return [];
  if (payable) return [PAY];
  return mayBeFree ? [CONFIRM] : [];
}

/** The insurer pays for all of it: he has approved it, and nobody names a share of the patient. */
function isCovered(task: HomeCareTask): boolean {
  const services = countedServices(task);
  const hasShare = [task, ...services].some(({ copayAmount }) => (amountOf(copayAmount) ?? 0) > 0);
  if (hasShare || services.some(isDeclined)) return false;
  const { isApproved, isPartial, isRejected, isPending, awaitsPayment } = stateOf(task);
  if (isRecurring(task)) {
    return task.copayAmount !== undefined && !amountOf(task.totalAmount) && !isRejected && !awaitsPayment;
  }
  return isApproved && !isPartial && !isRejected && !isPending && !awaitsPayment;
}

function leftOut({ services = [] }: HomeCareTask): number {
  return services.filter((service) => isDeclined(service) || !service.added).length;
}

function isGiven(amount: unknown): boolean {
  return amount !== undefined && amount !== null && amount !== '';
}
