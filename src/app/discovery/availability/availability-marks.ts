import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError } from 'rxjs';

import { PractitionerControls } from '../../appointments/data/practitioner-controls';
import { AvailabilityApiService } from '../../booking/data/availability-api.service';
import type { PractitionerAvailability } from '../../booking/data/booking.types';
import { Facilities } from '../../core/master/facilities';
import { Practitioners } from '../../core/master/practitioners';
import { getMoment } from '../../core/util/dates';
import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import type { ListedDoctor } from '../discovery.types';

/** What the free days are wanted for. */
export interface Visit {
  appointmentType: string;
  isPackageConsultation: boolean;
}

/** Today on the device and the six days after it. */
export function getNext7Days(): string[] {
  return Array.from({ length: 7 }, (_, days) => getMoment().add(days, 'days').format(DATE_FORMAT_ISO));
}

/** One list of doctors, marked with their free days of the coming week as the answers arrive. */
@Injectable()
export class AvailabilityMarks {
  private readonly api = inject(AvailabilityApiService);
  private readonly controls = inject(PractitionerControls);
  private readonly facilities = inject(Facilities);
  private readonly practitioners = inject(Practitioners);

  doctors: ListedDoctor[] = [];
  slotDates: string[] = [];

  private latestList = 0;

  /** One request for the whole list. */
  fetchPractitionerSlots(list: ListedDoctor[], facilityIds: string[], visit: Visit): void {
    this.show(list);
    this.slotDates = getNext7Days();
    this.request(list, facilityIds, this.slotDates, visit, false);
  }

  /** For the clinics of one doctor: one request for each. */
  fetchPractitionerSlotsForFacility(list: ListedDoctor[], visit: Visit): void {
    this.show(list);
    for (const entry of list) {
      entry.slotDates = getNext7Days();
      this.request([entry], entry.facilityId ? [entry.facilityId] : [], entry.slotDates, visit, true);
    }
  }

  private show(list: ListedDoctor[]): void {
    this.latestList++;
    for (const doctor of list) doctor.isfetchingdays = true;
    this.doctors = byRank(list);
  }

  private request(list: ListedDoctor[], facilities: string[], dates: string[], visit: Visit, perEntry: boolean): void {
    const askedFor = this.latestList;
    const practitioners = list.map((doctor) => doctor.resourceId);
    const offset = Object.fromEntries(facilities.map((id) => [id, this.facilities.getDirectOffset(id)]));
    this.api
      .getAvailableDaysForPract({ ...visit, practitioners, facilities, dates, offset })
      .pipe(catchError(() => EMPTY))
      .subscribe((reply) => {
        // An answer for the list before would show the days of another clinic.
        if (askedFor === this.latestList) this.mapDays(reply ?? [], facilities, perEntry);
      });
  }

  private mapDays(reply: PractitionerAvailability[], facilityIds: string[], perEntry: boolean): void {
    for (const doctor of this.doctors) {
      if (perEntry && doctor.facilityId !== facilityIds[0]) continue;
      const row = reply.find(({ practitioner }) => practitioner === doctor.resourceId);
      if (!row) continue;
      const isBookable = this.checkAnyPossibilityToBookAppointment(doctor.resourceId, facilityIds);
      doctor.fetchedDates = { daysAvailable: isBookable ? row.daysAvailable : 0 };
      doctor.isfetchingdays = false;
    }
    // The filter "available today" looks again only at a new list.
    this.doctors = [...this.doctors];
  }

  private checkAnyPossibilityToBookAppointment(resourceId: string, facilityIds: string[]): boolean {
    return this.practitioners
      .getFacilitiesForPract(resourceId)
      .some((id) => facilityIds.includes(id) && this.controls.checkPractitionerControls(id, resourceId, 'BOOK', null));
  }
}

/** Doctors without a rank come last, in their order. */
function byRank(list: ListedDoctor[]): ListedDoctor[] {
  const rank = (doctor: ListedDoctor) => parseFloat(String(doctor.rank));
  const ranked = list.filter((doctor) => !Number.isNaN(rank(doctor))).sort((a, b) => rank(a) - rank(b));
  return [...ranked, ...list.filter((doctor) => Number.isNaN(rank(doctor)))];
}
