import { TestBed } from '@angular/core/testing';
import { type Observable, Subject, of, throwError } from 'rxjs';

import { signedIn } from '../../../testing/signed-in';
import { Failure } from '../../core/http/failure';
import { SlotHoldsService, type SlotHold } from '../../core/requests/slot-holds.service';
import { OrderHolds } from './order-holds';

const block = (directiveCode: string) => ({
  directiveCode,
  facilityId: '10',
  appointmentTime: '09:00',
  noOfSlots: 2,
  clinicCode: `SV${directiveCode}`,
});
const held = (pBlockId: string) => of({ pBlockId, blockedExpiryDateTime: '' });
const taken = () => throwError(() => new Failure(409, { message: 'VXEM130-Selected Slot is blocked' }));

function setUp(...answers: Observable<SlotHold>[]) {
  const released: string[] = [];
  const unblockSlotAvailablity = (_: string, blockId: string) => {
    released.push(blockId);
    return of({});
  };
  signedIn(
    [],
    [{ provide: SlotHoldsService, useValue: { setSlotasblock: () => answers.shift(), unblockSlotAvailablity } }],
  );
  return { holds: TestBed.inject(OrderHolds), released };
}

it('releases what is held only after another time was refused', async () => {
  const late = new Subject<SlotHold>();
  const { holds, released } = setUp(taken(), late);
  const end = holds.hold([block('LB'), block('RD')]);
  await vi.waitFor(() => expect(late.observed).toBe(true));
  late.next({ pBlockId: 'B2', blockedExpiryDateTime: '' });
  expect(await end).toEqual({ refused: { LB: { mayBeOwnHold: false } } });
  expect(released).toEqual(['B2']);
});

it('begins each try without what the last one held, and never releases what is booked', async () => {
  const { holds, released } = setUp(held('B1'), held('B2'));
  await holds.hold([block('LB')]);
  expect(await holds.hold([block('LB')])).toMatchObject({ held: { LB: { blockId: 'B2' } } });
  expect(released).toEqual(['B1']);
  holds.forget();
  await holds.release();
  expect(released).toEqual(['B1']);
});

it('says that a time may be the patient’s own once an answer was lost', async () => {
  const { holds } = setUp(
    throwError(() => new Failure()),
    taken(),
  );
  await holds.hold([block('LB')]);
  expect(await holds.hold([block('LB')])).toEqual({ refused: { LB: { mayBeOwnHold: true } } });
});
