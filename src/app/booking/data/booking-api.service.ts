import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { BookingReply } from '../../core/flows/booking-flow.types';
import type { ApiResponse } from '../../core/http/api-response.types';
import { withEmptyError } from '../../core/http/empty-error';
import { PlatformApi } from '../../core/http/platform-api';
import { AnalyticsPort } from '../../core/platform/analytics';
import { AppointmentIndex } from './appointment-index';
import type { CancelParams } from './booking.types';
import { injectWithPerson } from './person-fields';
import { dataOrEmptyError, dataOrErrorText, inTime } from './reply';

/** Books, moves, requests and cancels. Failures carry nothing unless an operation says so. */
@Injectable({ providedIn: 'root' })
export class BookingApiService {
  private readonly api = inject(PlatformApi);
  private readonly analytics = inject(AnalyticsPort);
  private readonly index = inject(AppointmentIndex);
  private readonly withPerson = injectWithPerson();

  /** A failure carries its text, by which `isSlotTaken` knows a slot that has gone. */
  confirmAppointment(params: object): Observable<BookingReply> {
    return this.change<BookingReply>('confirm', params).pipe(dataOrErrorText());
  }

  rescheduleAppointment(params: { appointmentNumber?: string }): Observable<BookingReply> {
    const reschedule = params.appointmentNumber;
    return this.change<BookingReply>('change', params).pipe(
      dataOrEmptyError(),
      tap((reply) => {
        const event = { booking_no: reply?.apptRefNumber, ...(reschedule && { reschedule }) };
        this.analytics.analyticsTrackEvent('common', 'appointment_reschedule', event);
      }),
    );
  }

  /** Asks the clinic to call back. Yields the whole reply, whose `message` is for the patient. */
  requestAppointment(params: object): Observable<ApiResponse> {
    return this.api.post('/appointments/request', this.withPerson(params)).pipe(withEmptyError());
  }

  initCancelAppt(params: CancelParams): Observable<unknown> {
    return this.change('cancel', params).pipe(dataOrEmptyError());
  }

  /** Lists are stale after a failure too: the server may have done it and only its answer was lost. */
  private change<T>(operation: string, params: object): Observable<ApiResponse<T>> {
    const markChanged = () => this.index.markChanged();
    return this.api
      .post<T>(`/appointments/${operation}`, this.withPerson(params))
      .pipe(inTime(), tap({ next: markChanged, error: markChanged }));
  }
}
