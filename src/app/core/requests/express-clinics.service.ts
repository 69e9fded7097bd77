import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../http/api-response.types';
import { PlatformApi } from '../http/platform-api';
import { RecordsApi } from '../http/records-api';
import { expects } from '../http/expects';
import { orNothing } from '../http/empty-error';
import { LanguageService } from '../language/language.service';

/** Express clinics with their services, free times and prices. Every operation yields nothing on failure. */
@Injectable({ providedIn: 'root' })
export class ExpressClinicsService {
  private readonly api = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly language = inject(LanguageService);

  getExpressClinics<Clinic>(body: object): Observable<Pick<ApiResponse<Clinic[]>, 'data' | 'additionalInfo'>> {
    return this.api.ask('/persons/listClinics', body, expects.whole(expects.listOrNone<Clinic>())).pipe(
      map(({ data, additionalInfo }) => ({ data, additionalInfo })),
      orNothing(),
    );
  }

  getExpressClinicsServices<T extends object>(body: object): Observable<Partial<T>> {
    return this.api.ask('/persons/getClinicInfo', this.inLanguage(body), expects.recordOrNone<T>()).pipe(orNothing());
  }

  getExpressClinicsSlots<T extends object>(body: object): Observable<Partial<T>> {
    return this.records
      .ask('schedules/getavailability', this.inLanguage(body), expects.recordOrNone<T>())
      .pipe(orNothing());
  }

  getExpressClinicpayCharge<T>(body: object): Observable<T> {
    return this.records
      .ask('schedules/getchargeforequip', this.inLanguage(body), expects.data<T>(Boolean))
      .pipe(orNothing());
  }

  /** What clinics offer to everybody; without a facility, those of all. */
  getAdditionalServices<Row>(facilityId: string | null, isBackgroundProcess?: boolean): Observable<Row[]> {
    return this.api
      .ask('/content/getAdditionalService', { facilityId, isBackgroundProcess }, expects.listOrNone<Row>())
      .pipe(orNothing());
  }

  private inLanguage(body: object): object {
    return { ...body, localeCode: this.language.getCurrentLanguage() };
  }
}
