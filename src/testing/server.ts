import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

export const provideServer = () => [provideHttpClient(), provideHttpClientTesting()];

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

  async fail(path: string, body: Reply = null): Promise<void> {
    (await awaited(path)).flush(body, { status: 500, statusText: 'Error' });
  },

  /** No request waits for an answer. */
  expectIdle: () => TestBed.inject(HttpTestingController).verify({ ignoreCancelled: true }),
};
