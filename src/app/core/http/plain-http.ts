import { HttpBackend, HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';
import { timeLimitInterceptor } from './time-limit.interceptor';

/** A client whose requests carry only what their caller sets: no credentials, no loader, no notice. They give up in time. */
export function httpClientWithoutInterceptor(): HttpClient {
  const backend = inject(HttpBackend);
  return new HttpClient({ handle: (request) => timeLimitInterceptor(request, (sent) => backend.handle(sent)) });
}
