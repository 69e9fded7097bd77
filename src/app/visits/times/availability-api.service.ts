import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type {
  ActiveVisits,
  AvailabilityQuery,
  EmergencyDoctors,
  EmergencyQuery,
  ExistingHomeCare,
  FacilityAvailability,
  NextAvailability,
  PractitionerAvailability,
  QueueQuery,
  SlotAvailability,
  SlotQuery,
  SpecialityAtFacility,
} from '../appointments/booking.types';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { expects } from '../../core/http/expects';
import { withEmptyError, withEmptyListError, orNothingWhenDeclined } from '../../core/http/empty-error';

/** Free times, the queue, and what a patient has booked already. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class AvailabilityApiService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);

  getSlotsForPractitioner(params: SlotQuery): Observable<SlotAvailability> {
    return this.records
      .ask('schedules/getavailability', params, expects.recordOrNone<SlotAvailability>())
      .pipe(withEmptyError());
  }

  /** Always in the background. */
  getAvailableDaysForPract(params: AvailabilityQuery): Observable<PractitionerAvailability[]> {
    return this.countFreeTimes(params);
  }

  /** The same, but the counts come for each facility. */
  getAvailabilityInFacilities(params: AvailabilityQuery): Observable<FacilityAvailability[]> {
    return this.countFreeTimes({ ...params, getFacilityWiseData: true });
  }

  getNextAvailablityForSpeciality(specialities: SpecialityAtFacility[]): Observable<NextAvailability[]> {
    return this.platform
      .ask('/appointments/getNextAvailablityForSpeciality', { specialities }, expects.listOrNone<NextAvailability>())
      .pipe(withEmptyError());
  }

  getErPractitionerAvailability(params: EmergencyQuery): Observable<EmergencyDoctors> {
    return this.records
      .ask('schedules/getPractNextAvailTmBasedOnClinic', params, expects.recordOrNone<EmergencyDoctors>())
      .pipe(withEmptyError());
  }

  /** Empty until the clinic has given a number. */
  getQueueNo(params: QueueQuery): Observable<string | undefined> {
    return this.records
      .ask(
        'patients/getQueueNo',
        params,
        expects.data<string | undefined>((number) => !number || typeof number !== 'object'),
      )
      .pipe(withEmptyError());
  }

  getActiveVisitForpatients(params: { facilityId: string; patientId: string }): Observable<ActiveVisits> {
    return this.records
      .ask('schedules/getActiveVisitsForPatient', params, expects.recordOrNone<ActiveVisits>('visits'))
      .pipe(withEmptyError());
  }

  /** `overlap` "Y": the patient has an appointment at that time. A failure carries an empty list. */
  getcheckApptOverlapForPatient(params: object): Observable<{ overlap?: string }> {
    return this.platform
      .ask('/appointments/checkApptOverlapForPatient', params, expects.recordOrNone<{ overlap?: string }>())
      .pipe(withEmptyListError());
  }

  /** Yields nothing unless the reply is a success. A failure carries an empty list. */
  getExistingHCAppt(params: object): Observable<ExistingHomeCare> {
    return this.platform
      .ask('/appointments/getExistingHCAppt', params, expects.recordOrNone<ExistingHomeCare>())
      .pipe(orNothingWhenDeclined());
  }

  /** The home-care tasks in progress. A failure carries an empty list. */
  getInprocessTask(): Observable<object[]> {
    return this.platform
      .ask('/homeCare/getInprogressForHC', {}, expects.listOrNone<object>())
      .pipe(withEmptyListError());
  }

  private countFreeTimes<Entry>(params: AvailabilityQuery): Observable<Entry[]> {
    params.isBackgroundProcess = true;
    return this.records
      .ask('schedules/getAvailableCountForPractitioner', params, expects.listOrNone<Entry>())
      .pipe(withEmptyError());
  }
}
