import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import type { Observable } from 'rxjs';
import type {
  ActiveVisits,
  AvailabilityQuery,
  EmergencyDoctors,
  EmergencyQuery,
  ExistingHomeCare,
  NextAvailability,
  PractitionerAvailability,
  QueueQuery,
  SlotAvailability,
  SlotQuery,
  SpecialityAtFacility,
} from './booking.types';
import { dataOrEmptyError, dataOrEmptyListError, isSuccess } from '../../core/http/reply';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';

/** Free times, the queue, and what a patient has booked already. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class AvailabilityApiService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);

  getSlotsForPractitioner(params: SlotQuery): Observable<SlotAvailability> {
    return this.records.post<SlotAvailability>('schedules/getavailability', params).pipe(dataOrEmptyError());
  }

  /** Always in the background. */
  getAvailableDaysForPract(params: AvailabilityQuery): Observable<PractitionerAvailability[]> {
    params.isBackgroundProcess = true;
    return this.records
      .post<PractitionerAvailability[]>('schedules/getAvailableCountForPractitioner', params)
      .pipe(dataOrEmptyError());
  }

  getNextAvailablityForSpeciality(specialities: SpecialityAtFacility[]): Observable<NextAvailability[]> {
    return this.platform
      .post<NextAvailability[]>('/appointments/getNextAvailablityForSpeciality', { specialities })
      .pipe(dataOrEmptyError());
  }

  getErPractitionerAvailability(params: EmergencyQuery): Observable<EmergencyDoctors> {
    return this.records
      .post<EmergencyDoctors>('schedules/getPractNextAvailTmBasedOnClinic', params)
      .pipe(dataOrEmptyError());
  }

  /** Empty until the clinic has given a number. */
  getQueueNo(params: QueueQuery): Observable<string | undefined> {
    return this.records.post<string | undefined>('patients/getQueueNo', params).pipe(dataOrEmptyError());
  }

  getActiveVisitForpatients(params: { facilityId: string; patientId: string }): Observable<ActiveVisits> {
    return this.records.post<ActiveVisits>('schedules/getActiveVisitsForPatient', params).pipe(dataOrEmptyError());
  }

  /** `overlap` "Y": the patient has an appointment at that time. A failure carries an empty list. */
  getcheckApptOverlapForPatient(params: object): Observable<{ overlap?: string }> {
    return this.platform
      .post<{ overlap?: string }>('/appointments/checkApptOverlapForPatient', params)
      .pipe(dataOrEmptyListError());
  }

  /** Yields nothing unless the reply is a success. A failure carries an empty list. */
  getExistingHCAppt(params: object): Observable<ExistingHomeCare> {
    return this.platform
      .post<ExistingHomeCare>('/appointments/getExistingHCAppt', params)
      .pipe(filter(isSuccess), dataOrEmptyListError());
  }

  /** The home-care tasks in progress. A failure carries an empty list. */
  getInprocessTask(): Observable<object[]> {
    return this.platform.post<object[]>('/homeCare/getInprogressForHC', {}).pipe(dataOrEmptyListError());
  }
}
