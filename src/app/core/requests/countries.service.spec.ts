import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { SessionStore } from '../session/session.store';
import { CountriesService } from './countries.service';

it('asks again after a failure, and holds the first answer', () => {
  TestBed.configureTestingModule({
    providers: [provideMemoryStore(), provideHttpClient(), provideHttpClientTesting()],
  });
  TestBed.inject(SessionStore).setRepoUrl('https://records.example/r/');
  const http = TestBed.inject(HttpTestingController);
  const answers: unknown[] = [];
  const ask = () =>
    TestBed.inject(CountriesService)
      .getCountryList()
      .subscribe((list) => answers.push(list));
  const request = () => http.expectOne('https://records.example/r/api/masters/countrycodes');
  const list = [{ countryCode: 'SA', countryDesc: 'Saudi Arabia' }];

  ask();
  request().flush('', { status: 500, statusText: 'Broken' });
  ask();
  request().flush(list);
  ask();
  http.verify();
  expect(answers).toEqual([[], list, list]);
});
