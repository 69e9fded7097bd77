import { Injectable, inject } from '@angular/core';
import { map, tap } from 'rxjs';
import type { MonoTypeOperatorFunction, Observable } from 'rxjs';
import type { BookingReply } from '../../core/flows/booking-flow.types';
import type { ApiResponse } from '../../core/http/api-response.types';
import { withEmptyError } from '../../core/http/empty-error';
import { AnalyticsPort } from '../../core/platform/analytics';
import { AppointmentIndex } from './appointment-index';
import type {
  CancelParams,
  HomeCareCancelParams,
  PackageCancelParams,
  PackageRequest,
  PackageRequestReply,
} from './booking.types';
import { injectWithPerson } from './person-fields';
import { dataOrEmptyError, dataOrErrorText } from '../../core/http/reply';
import { getErrorCode } from '../../core/http/failure';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';

/**
 * Books, moves, requests and cancels. A failed confirmation carries its text, by which `isSlotTaken` knows a slot
 * that has gone; other failures carry nothing.
 */
@Injectable({ providedIn: 'root' })
export class BookingApiService {
  private readonly platform = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly analytics = inject(AnalyticsPort);
  private readonly index = inject(AppointmentIndex);
  private readonly withPerson = injectWithPerson();

  confirmAppointment(params: object): Observable<BookingReply> {
    return this.change<BookingReply>('confirm', params).pipe(dataOrErrorText());
  }

  /** For services that a doctor has recommended. */
  confirmRecserviceAppointment(params: object): Observable<BookingReply> {
    return this.change<BookingReply>('confirmSelfserviceAppointment', params).pipe(dataOrErrorText());
  }

  confirmEmergencyVisit(params: object): Observable<BookingReply> {
    return this.change<BookingReply>('confirmErVisit', params).pipe(dataOrErrorText());
  }

  /** Books or moves home care. Of a series, which comes as nested lists, it yields the first visit. */
  confirmHCAppointment(params: object): Observable<BookingReply> {
    return this.change<BookingReply | BookingReply[][]>('confirmHomeCareAppointment', params).pipe(
      map((reply) => ({ ...reply, data: Array.isArray(reply.data) ? reply.data[0][0] : reply.data })),
      dataOrErrorText(),
    );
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

  reschedulePackage(
    request: PackageRequest & { newApptReq: object; oldApptDtls: object },
  ): Observable<PackageRequestReply> {
    return this.platform
      .post<PackageRequestReply>('/appointments/reschedulePackage', request)
      .pipe(this.markingChange(), this.tracking('appointment_reschedule', request), dataOrEmptyError());
  }

  /** Asks the clinic to call back. Yields the whole reply, whose `message` is for the patient. */
  requestAppointment(params: object): Observable<ApiResponse> {
    return this.platform.post('/appointments/request', this.withPerson(params)).pipe(withEmptyError());
  }

  /** Asks for a package without booking it. */
  initServiceRequest(request: PackageRequest): Observable<PackageRequestReply> {
    return this.platform
      .post<PackageRequestReply>('/services/request', request)
      .pipe(this.tracking('appointment_confirmation', request), dataOrEmptyError());
  }

  /** Yields the whole reply. */
  getAppointmentDetails(params: { facilityId: string; refNo: string }): Observable<ApiResponse> {
    return this.platform.post('/appointments/getAppointmentsByRefNo', params).pipe(withEmptyError());
  }

  initCancelAppt(params: CancelParams): Observable<unknown> {
    return this.change('cancel', params).pipe(dataOrEmptyError());
  }

  initCancelPackage(params: PackageCancelParams): Observable<unknown> {
    return this.change('cancelWithPackage', params).pipe(dataOrEmptyError());
  }

  initHCCancelAppt(params: HomeCareCancelParams): Observable<unknown> {
    return this.records
      .post('outpatients/cancelHomeCareAppointment', params)
      .pipe(this.markingChange(), dataOrEmptyError());
  }

  private change<T>(operation: string, params: object): Observable<ApiResponse<T>> {
    return this.platform.post<T>(`/appointments/${operation}`, this.withPerson(params)).pipe(this.markingChange());
  }

  /** Lists are stale after a failure too: the server may have done it and only its answer was lost. */
  private markingChange<T>(): MonoTypeOperatorFunction<T> {
    const markChanged = () => this.index.markChanged();
    return tap({ next: markChanged, error: markChanged });
  }

  private tracking(
    action: string,
    { charge }: PackageRequest,
  ): MonoTypeOperatorFunction<ApiResponse<PackageRequestReply>> {
    const track = (event: object) => this.analytics.analyticsTrackEvent('Health Packages', action, event);
    return tap({
      next: ({ data }) =>
        track({ value: charge, request_status: 'Success', booking_no: data?.reqId?.request_id ?? null }),
      error: (error: unknown) => track({ value: Number(charge ?? 0), request_status: `Failed:${getErrorCode(error)}` }),
    });
  }
}
