import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { RecordsApi } from '../../core/http/records-api';
import type {
  AvailabilityQuery,
  PractitionerAvailability,
  QueueQuery,
  SlotAvailability,
  SlotQuery,
} from './booking.types';
import { dataOrEmptyError } from './reply';

/** Free times and the queue at the clinic. Failures carry nothing. */
@Injectable({ providedIn: 'root' })
export class AvailabilityApiService {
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

  /** Empty until the clinic has given a number. */
  getQueueNo(params: QueueQuery): Observable<string | undefined> {
    return this.records.post<string | undefined>('patients/getQueueNo', params).pipe(dataOrEmptyError());
  }
}
