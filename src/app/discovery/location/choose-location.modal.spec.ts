import { TestBed } from '@angular/core/testing';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { Subject, of, throwError } from 'rxjs';

import { draw, signInFamily } from '../../../testing/family';
import { Address, type AddressRecord } from '../../core/device/address';
import { OverlaysPort } from '../../core/platform/overlays';
import { ChooseLocationModalComponent } from './choose-location.modal';

const OLAYA = { lat: 24, lng: 46, address: 'Olaya' };
const ROW = 'button.v-row';
const LOADER_MS = 5;

function open(address: Partial<Address>) {
  const dismiss = vi.fn();
  const loader = {
    isConnected: true,
    present: vi.fn(async () => undefined),
    dismiss: vi.fn(),
    remove: () => (loader.isConnected = false),
  };
  const { toasts } = signInFamily({
    providers: [
      { provide: Address, useValue: address },
      { provide: IonModalToken, useValue: { dismiss } },
    ],
  });
  vi.spyOn(TestBed.inject(OverlaysPort), 'loading').mockImplementation(
    () => new Promise((resolve) => setTimeout(() => resolve(loader as never), LOADER_MS)),
  );
  return { dismiss, loader, toasts, ...draw(ChooseLocationModalComponent) };
}

it('closes with the position; an answer that comes before the loader leaves none behind', async () => {
  const { all, dismiss, loader } = open({ getCurrentAddress: () => of(OLAYA) });
  (await all(ROW))[0].click();
  await vi.waitFor(() => expect(loader.isConnected).toBe(false));
  expect(dismiss).toHaveBeenCalledWith({ ...OLAYA, state: 'C' });
  expect(loader.present).not.toHaveBeenCalled();
});

it.each([
  ['the position comes late', false],
  ['the patient goes back', true],
])('takes the loader away when %s', async (_, goesBack) => {
  const answer = new Subject<AddressRecord>();
  const { all, fixture, loader } = open({ getCurrentAddress: () => answer });
  (await all(ROW))[0].click();
  await vi.waitFor(() => expect(loader.present).toHaveBeenCalled());
  expect(loader.dismiss).not.toHaveBeenCalled();
  if (goesBack) fixture.destroy();
  else answer.next(OLAYA);
  await vi.waitFor(() => expect(loader.dismiss).toHaveBeenCalled());
});

it('stays open without a position, and says so when places can’t be searched', async () => {
  const refused = () => throwError(() => new Error('refused'));
  const { all, dismiss, toasts } = open({ getCurrentAddress: refused, componentSearch: refused });
  (await all(ROW))[0].click();
  await vi.waitFor(() => expect(toasts).toHaveLength(1));
  const field = (await all<HTMLInputElement>('input'))[0];
  field.value = 'palm';
  field.dispatchEvent(new Event('input'));
  await vi.waitFor(async () => expect(await all('[role=alert] ion-button')).toHaveLength(1));
  expect(dismiss).not.toHaveBeenCalled();
});

it('counts only the latest choice', async () => {
  const answers = [new Subject<AddressRecord>(), new Subject<AddressRecord>()];
  const waiting = [...answers];
  const { all, dismiss } = open({ getCurrentAddress: () => waiting.shift()! });
  const row = (await all(ROW))[0];
  row.click();
  row.click();
  answers[0].next(OLAYA);
  await all(ROW);
  expect(dismiss).not.toHaveBeenCalled();
  answers[1].next({ ...OLAYA, address: 'Malqa' });
  await all(ROW);
  expect(dismiss.mock.calls).toEqual([[{ ...OLAYA, address: 'Malqa', state: 'C' }]]);
});
