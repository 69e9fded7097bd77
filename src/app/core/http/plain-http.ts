import { HttpBackend, HttpClient } from '@angular/common/http';
import { inject } from '@angular/core';

/** A client whose requests carry only what their caller sets: no credentials, no loader, no notice. */
export function httpClientWithoutInterceptor(): HttpClient {
  return new HttpClient(inject(HttpBackend));
}
