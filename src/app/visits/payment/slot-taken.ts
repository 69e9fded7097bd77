import { readFailure } from '../../core/http/failure';

const CODE = 'VXEM130';

/** For a refusal that the caller explains itself: the server's text is a code that tells a patient nothing. */
export function withoutToastFor(conditionValue: 'POLICYNVFDATE' | 'VXEM130') {
  return { isToastBlockOnCondition: { enable: true, condition: { conditionValue, conditionType: 'INCLUDES' } } };
}

export const WITHOUT_TAKEN_TOAST = withoutToastFor(CODE);

/** The chosen slot has gone to somebody else. */
export function isSlotTaken(failure: unknown): boolean {
  return hasCode(failure, CODE);
}

/** In whichever field the server has written it: there its own message is muted, too. */
export function hasCode(failure: unknown, code: string): boolean {
  return Object.values(readFailure(failure).texts).some((text) => text?.includes(code));
}
