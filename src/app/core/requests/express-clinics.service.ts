import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../http/api-response.types';
import { dataOrNothing } from '../http/empty-error';
import { PlatformApi } from '../http/platform-api';
import { RecordsApi } from '../http/records-api';
import { LanguageService } from '../language/language.service';

/** Express clinics with their services, free times and prices. Every operation yields nothing on failure. */
@Injectable({ providedIn: 'root' })
export class ExpressClinicsService {
  private readonly api = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly language = inject(LanguageService);

  getExpressClinics<T>(body: object): Observable<Pick<ApiResponse<T>, 'data' | 'additionalInfo'>> {
    return this.api.post<T>('/persons/listClinics', body).pipe(
      map(({ data, additionalInfo }) => ({ data, additionalInfo })),
      catchError(() => EMPTY),
    );
  }

  getExpressClinicsServices<T>(body: object): Observable<T> {
    return this.api.post<T>('/persons/getClinicInfo', this.inLanguage(body)).pipe(dataOrNothing());
  }

  getExpressClinicsSlots<T>(body: object): Observable<T> {
    return this.postToRecords('schedules/getavailability', body);
  }

  getExpressClinicpayCharge<T>(body: object): Observable<T> {
    return this.postToRecords('schedules/getchargeforequip', body);
  }

  getAdditionalServices<T>(facilityId: string, isBackgroundProcess?: boolean): Observable<T> {
    return this.api.post<T>('/content/getAdditionalService', { facilityId, isBackgroundProcess }).pipe(dataOrNothing());
  }

  private postToRecords<T>(path: string, body: object): Observable<T> {
    return this.records.post<T>(path, this.inLanguage(body)).pipe(dataOrNothing());
  }

  private inLanguage(body: object): object {
    return { ...body, localeCode: this.language.getCurrentLanguage() };
  }
}
