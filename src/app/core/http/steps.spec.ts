import { TestBed } from '@angular/core/testing';
import { EMPTY, of, tap } from 'rxjs';

import { provideMemoryStore } from '../../../testing/memory-store';
import { WaitedStep } from './steps';

it('a success takes the failures before it off the screen, and none that came with it', async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const step = TestBed.inject(WaitedStep);
  const fail = () => {
    const toast = Object.assign(document.createElement('ion-toast'), { dismiss: () => toast.remove() });
    toast.className = 'ion-color-danger';
    document.body.append(toast);
    return toast;
  };
  const before = fail();
  await step.run(EMPTY);
  expect(before.isConnected).toBe(true);

  let meanwhile: HTMLElement | undefined;
  await step.run(of('done').pipe(tap(() => (meanwhile = fail()))));
  expect([before.isConnected, meanwhile?.isConnected]).toEqual([false, true]);
  meanwhile?.remove();
});
