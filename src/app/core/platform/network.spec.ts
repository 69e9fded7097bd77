import { TestBed } from '@angular/core/testing';
import { NetworkPort } from './network';

it('a connection is told once, however often the phone tells of it', () => {
  const told: boolean[] = [];
  const subscription = TestBed.inject(NetworkPort).connected$.subscribe((connected) => told.push(connected));
  for (const change of ['online', 'offline', 'offline', 'online', 'online']) window.dispatchEvent(new Event(change));
  subscription.unsubscribe();
  expect(told).toEqual([false, true]);
});
