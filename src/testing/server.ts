import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { timeLimitInterceptor } from '../app/core/http/time-limit.interceptor';

export const provideServer = () => [
  provideHttpClient(withInterceptors([timeLimitInterceptor])),
  provideHttpClientTesting(),
];

type Reply = object | null;

/** The open request whose address ends so; it may still be a few promises away. */
async function awaited(path: string) {
  const http = TestBed.inject(HttpTestingController);
  return vi.waitFor(() => http.expectOne(({ url }) => url.endsWith(path)), { interval: 1 });
}

/** The back ends of a unit test. Each answer gives the body of the request that it answered. */
export const server = {
  answer: (path: string, data: unknown) => server.answerWhole(path, { status: 'SUCCESS', data }),

  async answerWhole(path: string, reply: Reply): Promise<unknown> {
    const request = await awaited(path);
    request.flush(reply);
    return request.request.body;
  },

  /** The requests that ask each of a person's hospitals: an answer for each, in their order; null: it fails. */
  answerEach(path: string, answers: readonly unknown[]): void {
    const requests = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(path));
    expect(requests).toHaveLength(answers.length);
    answers.forEach((data, index) => {
      if (data === null) requests[index].flush(null, { status: 502, statusText: 'Error' });
      else requests[index].flush({ status: 'SUCCESS', data });
    });
  },

  /** For what is no JSON, such as the content of a report. */
  async answerText(path: string, text: string): Promise<void> {
    (await awaited(path)).flush(text);
  },

  /** With status 0 the connection breaks. */
  async fail(path: string, body: Reply | string = null, status = 500): Promise<void> {
    const request = await awaited(path);
    if (status) request.flush(body, { status, statusText: 'Error' });
    else request.error(new ProgressEvent('error'));
  },

  /** No request waits for an answer. */
  expectIdle: () => TestBed.inject(HttpTestingController).verify({ ignoreCancelled: true }),
};
