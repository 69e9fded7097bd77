import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { dataOrNothing } from '../../core/http/empty-error';
import { RecordsApi } from '../../core/http/records-api';
import type { PatientInsuranceDetails, PatientRestriction, PolicyQuery, RestrictionQuery } from './booking.types';
import { dataOrEmptyError } from './reply';

/** How patients are insured, and which clinics may see them. */
@Injectable({ providedIn: 'root' })
export class PolicyApiService {
  private readonly records = inject(RecordsApi);

  /** Yields nothing on failure. */
  getPolicyDetails(items: PolicyQuery[]): Observable<PatientInsuranceDetails[]> {
    for (const item of items) item.version = 'v1';
    return this.records
      .post<PatientInsuranceDetails[]>('schedules/getPatientInsuranceDetails', items)
      .pipe(dataOrNothing());
  }

  /** A failure reaches the caller, who would else wait for ever with his list of patients. */
  getRestrictionForPatients(params: RestrictionQuery): Observable<PatientRestriction[]> {
    return this.records
      .post<PatientRestriction[]>('schedules/checkGenderRestrictionForPatients', params)
      .pipe(dataOrEmptyError());
  }
}
