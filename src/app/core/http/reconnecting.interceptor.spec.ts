import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { ShellPort } from '../platform/shell';
import { reconnectingInterceptor } from './reconnecting.interceptor';

it('sends once what is asked for as the patient comes back to an iPhone, but not what was given up', () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([reconnectingInterceptor])),
      provideHttpClientTesting(),
      { provide: ShellPort, useValue: { isIOS: () => true } },
    ],
  });
  const ask = (path: string) => TestBed.inject(HttpClient).post(path, {}).subscribe();
  const sent = () =>
    TestBed.inject(HttpTestingController)
      .match(() => true)
      .map(({ request }) => request.url);
  ask('/before');
  expect(sent()).toEqual(['/before']);

  document.dispatchEvent(new Event('resume'));
  ask('/tapped-notification');
  vi.advanceTimersByTime(400);
  document.dispatchEvent(new Event('visibilitychange'));
  const givenUp = ask('/given-up');
  vi.advanceTimersByTime(499);
  givenUp.unsubscribe();
  expect(sent()).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(sent()).toEqual(['/tapped-notification']);

  document.dispatchEvent(new Event('visibilitychange'));
  vi.advanceTimersByTime(1000);
  expect(sent()).toEqual([]);
});
