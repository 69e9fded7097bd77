import { getErrorCode } from '../../core/http/failure';

/** The chosen slot has gone to somebody else. */
export function isSlotTaken(failure: unknown): boolean {
  return getErrorCode(failure).includes('VXEM130');
}
