import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { SessionStore } from '../../core/session/session.store';
import { DoctorSearchState } from './doctor-search-state';

it("forgets a person's place at sign-out", () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const search = TestBed.inject(DoctorSearchState);
  search.setPreferredLocation({ lat: 24, lng: 46 });
  TestBed.inject(SessionStore).clearData();
  expect(search.getPreferredLocation()).toBeUndefined();
});
