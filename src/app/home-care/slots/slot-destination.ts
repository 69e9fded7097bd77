import type { HomeCareResources, RecurringOccurrence } from '../data/home-care.types';
import type { ServiceSlotChoice } from '../../visits/times/service-time.types';

type Flow = Partial<HomeCareResources>;

/** What the choice changes in the flow. */
type Change = Pick<Flow, 'selectedSlot' | 'recurringAppointments'>;

/** Where a chosen time belongs, and which page goes on with it. */
export function slotDestination(flow: Flow, choice: ServiceSlotChoice): { change: Change; page: string } {
  return { change: changeBy(flow, choice), page: nextPage(flow) };
}

/** The place in the series of the visit whose time is being picked again; nothing for any other. */
export function pickedAgain({ recurringDetails, recurringAppointments, selectedRecurringIndex }: Flow) {
  const index = selectedRecurringIndex ?? -1;
  return recurringDetails && recurringAppointments?.[index] ? index : undefined;
}

/** Another visit of the series is on that day. `moved` is the time of the one that is being moved. */
export function isDayOfSeries(flow: Flow, date: string, moved = ''): boolean {
  if (flow.returnType === 'RESCHEDULE' && moved.startsWith(date)) return false;
  const own = flow.returnType === 'RESCHEDULE' ? undefined : flow.selectedRecurringIndex;
  return !!flow.recurringAppointments?.some(
    (visit, index) => index !== own && !isAdded(visit) && visit.planDate.startsWith(date),
  );
}

function changeBy(flow: Flow, choice: ServiceSlotChoice): Change {
  if (flow.returnType === 'RESCHEDULE' || !flow.recurringDetails) return { selectedSlot: choice };
  const { date: planDate, startTime, endTime, choosenSlots } = choice;
  const time = { isNoSlot: false, planDate, startTime, endTime, noOfSlots: choosenSlots.length };
  const visits = flow.recurringAppointments ?? [];
  const index = pickedAgain(flow);
  return {
    recurringAppointments:
      index === undefined
        ? [...visits.filter((visit) => !isAdded(visit)), { ...time, choosenSlots }]
        : visits.map((visit, at) => (at === index ? { ...visit, ...time } : visit)),
  };
}

/** A further visit of a booked series, picked here before: the next pick takes its place. */
function isAdded({ choosenSlots }: RecurringOccurrence): boolean {
  return !!choosenSlots;
}

function nextPage({ returnType, hhcConsulationFlow }: Flow): string {
  if (returnType === 'TASKINFO' || returnType === 'RESCHEDULE') return '/home-care-task-info';
  return hhcConsulationFlow ? '/home-care-appointment-details' : '/home-care-service-summary';
}
