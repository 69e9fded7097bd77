import { TestBed } from '@angular/core/testing';
import { EMPTY, of, tap } from 'rxjs';

import { failureToast } from '../../../testing/failure-toast';
import { provideMemoryStore } from '../../../testing/memory-store';
import { WaitedStep } from './steps';

it('a success takes the failures before it off the screen, and none that came with it', async () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const step = TestBed.inject(WaitedStep);
  const before = failureToast();
  await step.run(EMPTY);
  expect(before.isConnected).toBe(true);

  let meanwhile: HTMLElement | undefined;
  await step.run(of('done').pipe(tap(() => (meanwhile = failureToast()))));
  expect([before.isConnected, meanwhile?.isConnected]).toEqual([false, true]);
  meanwhile?.remove();
});
