import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { EMPTY, catchError, map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../http/api-response.types';
import { dataOrNothing } from '../http/empty-error';
import { PlatformApi } from '../http/platform-api';
import { LanguageService } from '../language/language.service';
import { SessionStore } from '../session/session.store';

/** Express clinics with their services, free times and prices. Every operation yields nothing on failure. */
@Injectable({ providedIn: 'root' })
export class ExpressClinicsService {
  private readonly api = inject(PlatformApi);
  private readonly http = inject(HttpClient);
  private readonly language = inject(LanguageService);
  private readonly session = inject(SessionStore);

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
    return this.postToRecords('api/schedules/getavailability', body);
  }

  getExpressClinicpayCharge<T>(body: object): Observable<T> {
    return this.postToRecords('api/schedules/getchargeforequip', body);
  }

  getAdditionalServices<T>(facilityId: string, isBackgroundProcess?: boolean): Observable<T> {
    return this.api.post<T>('/content/getAdditionalService', { facilityId, isBackgroundProcess }).pipe(dataOrNothing());
  }

  private postToRecords<T>(path: string, body: object): Observable<T> {
    return this.http
      .post<ApiResponse<T>>(this.session.getRepoUrl() + path, this.inLanguage(body))
      .pipe(dataOrNothing());
  }

  private inLanguage(body: object): object {
    return { ...body, localeCode: this.language.getCurrentLanguage() };
  }
}
