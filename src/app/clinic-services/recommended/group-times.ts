import { Injectable, computed } from '@angular/core';

import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import { datesFrom, getMoment } from '../../core/util/dates';
import { FreeTimes } from '../../visits/times/free-times';
import type { DirectiveGroup } from '../data/clinic-service.types';

const DAYS = 7;

/** When there is time for one group of recommended services, a week at a time. */
@Injectable()
export class GroupTimes extends FreeTimes {
  readonly hasEarlier = computed(() => this.dates()[0] > this.today());

  begin(query: ReturnType<typeof groupQuery>, needed: number): void {
    this.sought.set({ query, needed });
    this.show();
  }

  step(way: -1 | 1): void {
    const first = getMoment(this.dates()[0]).add(way * DAYS, 'days');
    this.show(first.format(DATE_FORMAT_ISO));
  }

  protected override daysWith(date: string): string[] {
    return datesFrom(date, DAYS);
  }
}

/** What the free times of a directive's services are asked with. */
export function groupQuery(directiveCode: string, group: DirectiveGroup | undefined, facilityId: string) {
  const { clinicCode = '', resourceCode: practitionerId = '' } = group ?? {};
  return { facilityId, type: 'ADDITIONALSERVICE', directiveCode, clinicCode, practitionerId };
}
