import type { Provider } from '@angular/core';
import { delay, of } from 'rxjs';

import { coded, text, topic } from '../../../sandbox/data/forms/fields';
import { UserCatalogs } from '../../app/forms/data/user-catalogs';
import {
  FOLLOW_UP_SLOTS,
  type FollowUpBooking,
  type FollowUpSearch,
  type FollowUpSlots,
} from '../../app/forms/fields/composite/follow-up-slots';
import { getMoment } from '../../app/core/util/dates';

const ANSWERS_AFTER_MS = 400;
const TIMES = ['09:00-09:20', '09:20-09:40', '10:40-11:00', '16:00-16:20'];

/** The clinic is closed on every second day, and home visits are never free. */
class DemoSlots implements FollowUpSlots {
  private bookings = 0;

  getVisitTypes() {
    return of([
      { value: 'CLINIC', name: text('Clinic visit', 'زيارة العيادة') },
      { value: 'VIDEO', name: text('Video visit', 'زيارة بالفيديو') },
      { value: 'HOME', name: text('Home visit', 'زيارة منزلية') },
    ]);
  }

  getSlots({ start, visitType }: FollowUpSearch) {
    const dates = [0, 1, 2].map((day) => getMoment(start).add(day, 'days').format('DD MM YYYY'));
    const free = TIMES.map((key) => ({ key, clinicCode: 'C10', value: key.slice(0, 5) }));
    const slots = { [dates[0]]: free, [dates[2]]: free.slice(1) };
    return of({ dates: visitType === 'HOME' ? [] : dates, slots }).pipe(delay(ANSWERS_AFTER_MS));
  }

  book({ clinicCode }: FollowUpBooking) {
    return of(`${clinicCode}-${++this.bookings}`).pipe(delay(ANSWERS_AFTER_MS));
  }

  cancel() {
    return of(undefined).pipe(delay(ANSWERS_AFTER_MS));
  }
}

/** Knows the form of an advice that was copied from an earlier note. */
const CATALOGS: UserCatalogs = {
  getUserCatalogs: () => [
    {
      facilityId: '',
      directiveCode: 'EARLIER',
      selectedConcepts: [
        {
          id: 'DIET',
          label: 'Less salt',
          noteContent: { topics: [topic('DIET', 'Advice', 'نصيحة', [coded('text', 'ADVICE', 'Advice', 'نصيحة')])] },
        },
      ],
    },
  ],
};

/** What forms ask of servers that this app doesn't have. */
export const FORM_STAND_INS: Provider[] = [
  { provide: FOLLOW_UP_SLOTS, useClass: DemoSlots },
  { provide: UserCatalogs, useValue: CATALOGS },
];
