import { TestBed } from '@angular/core/testing';
import { NavController } from '@ionic/angular/nav-controller';
import { EMPTY, Subject, of } from 'rxjs';
import { provideMemoryStore } from '../../testing/memory-store';
import { ErrorNotice } from '../core/notices/error-notice';
import { SamePage } from '../core/navigation/same-page';
import { PermissionService } from '../core/permissions/permission.service';
import { NETWORK_CHANGE_MS } from '../core/constants/timings';
import { NetworkPort } from '../core/platform/network';
import { RatingRequests } from '../shared/prompts/rating-requests.service';
import { SessionStore } from '../core/session/session.store';
import { Sheets } from '../core/ui/sheets';
import { NetworkNotice } from './network-notice';
import { Rating } from '../shared/prompts/rating';

it('tells of the lost network once, when it lasts, and stops when it is back', async () => {
  vi.useFakeTimers();
  const connected$ = new Subject<boolean>();
  const navigateRoot = vi.fn();
  let closeWith: (outcome?: string) => void = () => undefined;
  const present = vi.fn(async () => {
    const closed = new Promise<string | undefined>((resolve) => (closeWith = resolve));
    return { closed, close: () => closeWith() };
  });
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      { provide: NetworkPort, useValue: { connected$ } },
      { provide: ErrorNotice, useValue: { present } },
      { provide: NavController, useValue: { navigateRoot } },
    ],
  });
  const settle = (time = 0) => vi.advanceTimersByTimeAsync(time);
  TestBed.inject(NetworkNotice).checkOffLine();

  // A phone changes from one network to another.
  connected$.next(false);
  await settle(NETWORK_CHANGE_MS - 1);
  connected$.next(true);
  await settle(NETWORK_CHANGE_MS);
  expect(present).not.toHaveBeenCalled();

  connected$.next(false);
  await settle(NETWORK_CHANGE_MS);
  expect(present).toHaveBeenCalledTimes(1);
  connected$.next(true);
  await settle();
  expect(navigateRoot).not.toHaveBeenCalled();

  // Back before the notice can be seen.
  connected$.next(false);
  vi.advanceTimersByTime(NETWORK_CHANGE_MS);
  connected$.next(true);
  await settle();
  connected$.next(false);
  await settle(NETWORK_CHANGE_MS);
  expect(present).toHaveBeenCalledTimes(3);
  closeWith('HOME');
  await settle();
  expect(navigateRoot.mock.calls).toEqual([['/']]);
});

describe('rating', () => {
  const showNpsRatingControl = vi.fn();
  const storeNpsRating = vi.fn();
  const open = vi.fn();
  let rating: Rating;

  beforeEach(() => {
    const options = { minRatingMandaroty: 2 };
    showNpsRatingControl.mockReset().mockReturnValue(of({ showRating: true, options }));
    storeNpsRating.mockReset().mockReturnValue(of(null));
    open.mockReset().mockResolvedValue(undefined);
    TestBed.configureTestingModule({
      providers: [
        provideMemoryStore(),
        { provide: RatingRequests, useValue: { showNpsRatingControl, storeNpsRating } },
        { provide: Sheets, useValue: { open } },
      ],
    });
    TestBed.inject(SessionStore).setLoggedIn(true);
    vi.spyOn(TestBed.inject(PermissionService), 'canViewOption').mockReturnValue(true);
    rating = TestBed.inject(Rating);
  });

  it('is asked for once after something worth rating', async () => {
    vi.useFakeTimers();
    showNpsRatingControl.mockReturnValue(EMPTY);
    rating.recheckNpsRating();
    await vi.advanceTimersByTimeAsync(5000);
    expect(showNpsRatingControl).not.toHaveBeenCalled();

    rating.markForRatingCheck();
    rating.recheckNpsRating();
    rating.recheckNpsRating();
    await vi.advanceTimersByTimeAsync(5000);
    expect(showNpsRatingControl).toHaveBeenCalledTimes(1);
  });

  it('waits for the next time when the answer comes after the patient has gone on', async () => {
    vi.useFakeTimers();
    let isHere = true;
    vi.spyOn(TestBed.inject(SamePage), 'fromNow').mockReturnValue(() => isHere);
    const check = new Subject<object>();
    showNpsRatingControl.mockReturnValue(check);
    rating.markForRatingCheck();
    rating.recheckNpsRating();
    await vi.advanceTimersByTimeAsync(5000);
    isHere = false;
    check.next({ showRating: true });

    isHere = true;
    rating.recheckNpsRating();
    await vi.advanceTimersByTimeAsync(5000);
    expect(showNpsRatingControl).toHaveBeenCalledTimes(2);
    expect(open).not.toHaveBeenCalled();
  });

  it('is not asked of the next patient', () => {
    const check = new Subject<object>();
    showNpsRatingControl.mockReturnValue(check);
    rating.getNpsRating();
    TestBed.inject(SessionStore).clearData();
    expect(check.observed).toBe(false);
  });

  it('counts as skipped when closed without an answer, and can be asked for again', async () => {
    // On a busy machine the sheet's code takes longer to load than `waitFor` waits.
    await import('../shared/prompts/nps-rating.component');
    rating.getNpsRating();
    rating.getNpsRating();
    await vi.waitFor(() => expect(storeNpsRating).toHaveBeenCalledTimes(1));
    expect(storeNpsRating).toHaveBeenCalledWith('SKIP', {}, { minRatingMandaroty: 2 });
    expect(open).toHaveBeenCalledTimes(1);

    open.mockResolvedValue({ action: 'SUBMIT', values: { rating: 5 } });
    rating.getNpsRating();
    await vi.waitFor(() => expect(storeNpsRating).toHaveBeenCalledTimes(2));
    expect(storeNpsRating.mock.lastCall?.slice(0, 2)).toEqual(['SUBMIT', { rating: 5 }]);
  });
});
