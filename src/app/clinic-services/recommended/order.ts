import { endMinutes, minutes } from '../../visits/times/free-ranges';
import type { RecommendedSlot } from '../data/clinic-service.types';
import type { DoctorRecommendedFlow } from '../data/recommended-flow.store';

/** The flow's record, once the patient has chosen. */
export type RecommendedOrder = Partial<DoctorRecommendedFlow> & Pick<DoctorRecommendedFlow, 'selectedEncounter'>;

/** False after a reload, when nothing is left of the order. */
export function isOrder(flow: Partial<DoctorRecommendedFlow>): flow is RecommendedOrder {
  return !!flow.selectedEncounter && !!flow.selectedServicesList?.length;
}

/** The directives of which something is ordered, those that are ordered whole first. */
export function chosenDirectives(order: RecommendedOrder): string[] {
  const { serviceGroupKey = [], directiveNames = {}, selectedGroupServiceList: groups = {} } = order;
  const isChosen = (code: string) => !!groups[code]?.some(({ selected }) => selected);
  const whole = serviceGroupKey.filter((code) => directiveNames[code]?.iconState === 'checkedbox');
  return [...new Set([...whole, ...Object.keys(groups)])].filter(isChosen);
}

export function timedDirectives(order: RecommendedOrder): string[] {
  return chosenDirectives(order).filter((code) => !order.slotFreeDirectiveCode?.includes(code));
}

/** The time under which the whole order is booked; none when nothing in it needs one. */
export function leadSlot(order: RecommendedOrder): RecommendedSlot | undefined {
  const [first] = timedDirectives(order);
  return order.recommendedSlots?.[first];
}

/** "YYYY-MM-DD HH:mm" of its first time. */
export function startOf({ recommendedSlots = {}, ...order }: RecommendedOrder): string | undefined {
  const slots = timedDirectives(order).flatMap((code) => recommendedSlots[code] ?? []);
  return slots.map(beginOf).sort().at(0);
}

export function beginOf({ date, start }: RecommendedSlot): string {
  return `${date} ${start}`;
}

/** Something is ordered, and all that needs a time has one. */
export function isComplete(order: RecommendedOrder): boolean {
  const { recommendedSlots = {} } = order;
  const hasTime = (code: string) => Number(recommendedSlots[code]?.serviceDuration) > 0;
  return chosenDirectives(order).length > 0 && timedDirectives(order).every(hasTime);
}

/** Marks the first two times that overlap. Those that only touch don't. */
export function markConflict(slots: Record<string, RecommendedSlot>): void {
  const inOrder = Object.values(slots).sort((a, b) => beginOf(a).localeCompare(beginOf(b)));
  for (const slot of inOrder) slot.conflict = false;
  const second = inOrder.findIndex((slot, index) => {
    const former = inOrder[index - 1];
    return !!former && former.date === slot.date && minutes(slot.start) < endMinutes(former.end);
  });
  if (second > 0) inOrder[second].conflict = inOrder[second - 1].conflict = true;
}
