import { Injectable, inject } from '@angular/core';
import { filter } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../../core/http/api-response.types';
import { dataOrNothing } from '../../core/http/empty-error';
import type { PatientInsuranceDetails, PatientRestriction, PolicyQuery, RestrictionQuery } from './booking.types';
import { dataOrEmptyError, isSuccess, withEmptyListError } from '../../core/http/reply';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';

/** How patients are insured, and which clinics may see them. */
@Injectable({ providedIn: 'root' })
export class PolicyApiService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);

  /** Yields nothing on failure. */
  getPolicyDetails(items: PolicyQuery[]): Observable<PatientInsuranceDetails[]> {
    for (const item of items) item.version = 'v1';
    return this.records
      .post<PatientInsuranceDetails[]>('schedules/getPatientInsuranceDetails', items)
      .pipe(dataOrNothing());
  }

  /** What the insurer knows of the person with that document. Yields nothing on failure. */
  getInsuranceDemographics(idNumber: string): Observable<object> {
    return this.records.post<object>('outpatients/getDemographicsFromInsurance', { idNumber }).pipe(dataOrNothing());
  }

  /** A failure reaches the caller, who would else wait for ever with his list of patients. */
  getRestrictionForPatients(params: RestrictionQuery): Observable<PatientRestriction[]> {
    return this.records
      .post<PatientRestriction[]>('schedules/checkGenderRestrictionForPatients', params)
      .pipe(dataOrEmptyError());
  }

  /** Yields the whole reply, and only a success. A failure carries an empty list. */
  insuranceApprovalForPatientApptBooking(params: object): Observable<ApiResponse> {
    return this.platform
      .post('/appointments/insuranceApprovalForPatientApptBooking', params)
      .pipe(filter(isSuccess), withEmptyListError());
  }
}
