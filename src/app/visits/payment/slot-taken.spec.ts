import { Failure } from '../../core/http/failure';
import { isSlotTaken } from './slot-taken';

const TAKEN = 'VXEM130-Selected Slot is blocked';

it.each([
  [{ message: TAKEN }, true],
  [{ error: TAKEN }, true],
  [{ error: { message: TAKEN } }, true],
  [{ status: 'FAILURE', err: { message: TAKEN } }, true],
  [{ message: 'The clinic is closed.' }, false],
])('%j says that the time has gone: %s', (body, isTaken) => {
  expect(isSlotTaken(new Failure(409, body))).toBe(isTaken);
});
