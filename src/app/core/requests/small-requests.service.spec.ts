import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Observable } from 'rxjs';
import { provideMemoryStore } from '../../../testing/memory-store';
import { SmallRequestsService } from './small-requests.service';

describe('SmallRequestsService', () => {
  let server: HttpTestingController;
  let requests: SmallRequestsService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideMemoryStore(), provideHttpClient(), provideHttpClientTesting()],
    });
    server = TestBed.inject(HttpTestingController);
    requests = TestBed.inject(SmallRequestsService);
  });

  function follow(stream: Observable<unknown>): string[] {
    const seen: string[] = [];
    stream.subscribe({
      next: (value) => seen.push(JSON.stringify(value)),
      error: (error) => seen.push(`error ${error}`),
      complete: () => seen.push('end'),
    });
    return seen;
  }

  const failed = { status: 500, statusText: 'Failed' };
  it.each<[string, (from: SmallRequestsService) => Observable<unknown>, unknown, string[]]>([
    ['awaiting actions', (from) => from.getAwaitingActionList({ patientIds: ['A'] }, true), [1], ['error undefined']],
    ['rating check', (from) => from.showNpsRatingControl(), { showRating: true }, ['end']],
    ['rating', (from) => from.storeNpsRating('SAVE', [], {}), [1], ['null', 'end']],
  ])('answers and fails as its callers expect: %s', (_case, call, data, onFailure) => {
    const [good, bad] = [follow(call(requests)), follow(call(requests))];
    const [first, second] = server.match(() => true);
    first.flush({ status: 'SUCCESS', data });
    second.flush({ error: { message: 'No' } }, failed);
    expect([good, bad]).toEqual([[JSON.stringify(data), 'end'], onFailure]);
  });

  it('asks nothing for no patients', () => {
    expect(follow(requests.getAwaitingActionList({ patientIds: [] }, true))).toEqual(['[]', 'end']);
    server.expectNone(() => true);
  });
});
