import { type Observable, forkJoin, of, tap } from 'rxjs';

import type { ClinicServiceApiService } from '../data/clinic-service-api.service';
import type { CareElement, RecommendedService } from '../data/clinic-service.types';
import { WITHOUT_TIME, directiveOf } from '../data/durations';

/** On whose calendar a service is booked; without all three it can't be. */
export function hasCalendar(element: CareElement | undefined): boolean {
  return !!(
    element?.packageCalendarClinic &&
    element.packageCalendarResourceClass &&
    element.packageCalendarResourceCode
  );
}

/** Services whose own entry names no calendar are booked on that of their directive. */
export function findCalendars(
  api: ClinicServiceApiService,
  services: RecommendedService[],
  facilityId: string,
): Observable<unknown> {
  const without = services.filter(
    (service) => directiveOf(service) !== WITHOUT_TIME && !hasCalendar(service.careElement),
  );
  if (!without.length) return of([]);
  return forkJoin(
    [...new Set(without.map(({ orderCategory = '' }) => orderCategory))].map((careService) =>
      api.getAllClinicCareElements({ careService, conceptCodes: '', facilityId }).pipe(
        tap((elements) => {
          const found = elements.find(hasCalendar);
          if (!found) return;
          for (const service of without.filter(({ orderCategory = '' }) => orderCategory === careService)) {
            service.careElement = { ...service.careElement, ...calendarOf(found) };
          }
        }),
      ),
    ),
  );
}

function calendarOf(element: CareElement): CareElement {
  const { packageCalendarClinic, packageCalendarResourceClass, packageCalendarResourceCode } = element;
  return { packageCalendarClinic, packageCalendarResourceClass, packageCalendarResourceCode };
}
