import { amountOf } from '../../booking/data/charge-details';
import type { HomeCareResources, HomeCareTask, TaskService } from '../data/home-care.types';

type Amount = number | string;

export interface TaskQuote {
  /** One amount for one service, else one for each code. */
  patientPayableAmount?: Amount | { code: string; charge: Amount }[] | null;
}

/** What the services of a prepared order cost; removed ones too, since the patient may take them again. */
export function quoteRequest(task: HomeCareTask, flow: Partial<HomeCareResources> = {}): object {
  const { recurringAppointments: slots } = flow;
  return {
    patientId: task.uhid,
    facilityId: task.facilityId,
    patientClass: 'OP',
    orderCatalogCode: task.services?.map(({ code }) => code).join(','),
    locale: 'en',
    billingGroupId: null,
    insuranceFinDtls: null,
    isHomeCare: true,
    drugYn: task.isPrescription,
    ...(task.isRecurringAppointment ? { isRecurringAppointment: true, ...(slots?.length && { slots }) } : {}),
    ...(flow.fromPackgeToHHC && { fromPackgeToHHC: true }),
  };
}

/** Without one there is no price that could be paid. */
export function hasPayable({ patientPayableAmount: payable }: TaskQuote): boolean {
  const amounts = Array.isArray(payable) ? payable.map(({ charge }) => charge) : [payable];
  return amounts.some((amount) => amountOf(amount) !== undefined);
}

/** Writes the prices into the services. One that the server leaves out, or names no price for, keeps its own. */
export function takeQuote(services: TaskService[], { patientPayableAmount: payable }: TaskQuote): void {
  if (!Array.isArray(payable)) {
    if (services.length === 1 && Number(payable)) services[0].serviceCost = payable ?? undefined;
    return;
  }
  for (const service of services) {
    const price = payable.find(({ code }) => code === service.code);
    service.serviceCost = amountOf(price?.charge) ?? service.serviceCost;
  }
}
