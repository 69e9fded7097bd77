import { getErrorCode } from '../../core/http/failure';

const CODE = 'VXEM130';

/** For a refusal that the caller explains itself: the server's text is a code that tells a patient nothing. */
export function withoutToastFor(conditionValue: 'POLICYNVFDATE' | 'VXEM130') {
  return { isToastBlockOnCondition: { enable: true, condition: { conditionValue, conditionType: 'INCLUDES' } } };
}

export const WITHOUT_TAKEN_TOAST = withoutToastFor(CODE);

/** The chosen slot has gone to somebody else. */
export function isSlotTaken(failure: unknown): boolean {
  return getErrorCode(failure).includes(CODE);
}
