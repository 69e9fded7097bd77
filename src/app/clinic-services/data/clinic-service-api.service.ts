import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { environment } from '../../core/environment';
import type { Appointment } from '../../core/flows/appointment.types';
import type { ApiResponse } from '../../core/http/api-response.types';
import { expects } from '../../core/http/expects';
import { RecordsApi } from '../../core/http/records-api';
import { LanguageService } from '../../core/language/language.service';
import { SessionStore } from '../../core/session/session.store';
import type { CareElement, ErVisit, OrderDetail, RecommendedService, UnbilledEncounter } from './clinic-service.types';

export interface UnbilledReply {
  encounters?: UnbilledEncounter[];
  /** Services with one of these as their `approvalStatus` can't be chosen. */
  restrictApprovalCode?: string[];
  /** The same for `approvalStatusCode`. */
  restrictApprovalStatusCode?: string[];
}

export interface CareElementQuery {
  /** Codes joined by ",", as in the next field. */
  careService: string;
  conceptCodes: string;
  facilityId: string;
}

export interface EligibilityQuery {
  facilityId: string;
  episodeType?: string;
  encounterId: string;
  patientId: string;
  serviceList: RecommendedService[];
}

export interface Eligibility {
  /** "Y": the policy pays for the approved services. */
  insuranceEligibility?: string;
  payerGroupCode?: string;
  insValidTo?: string;
  policyNo?: string;
}

/** One listed appointment, as the records server describes it. */
export interface AppointmentRow {
  appointmentno?: string;
  appointmenttype?: string;
  /** "YYYY/MM/DD HH:mm:ss" */
  appointmentdatetime?: string;
  encounter_id?: string;
  facility_id?: string;
  facility_name?: string;
  person_id?: string;
  person_name?: string;
  practitioner_id?: string;
  practitioner_name?: string;
  uhid?: string;
  apptDtls?: { apptHistory?: unknown; assignedResources?: unknown; orderDetails?: OrderDetail[] };
}

/** What doctors have recommended and clinics offer, on the clinical-records server. Every operation fails when its request does. */
@Injectable({ providedIn: 'root' })
export class ClinicServiceApiService {
  private readonly records = inject(RecordsApi);
  private readonly language = inject(LanguageService);
  private readonly session = inject(SessionStore);

  getAllUnbilledEncounters(
    patientIds: string,
    mobile: string | undefined,
    isBackgroundProcess = false,
  ): Observable<UnbilledReply> {
    const body = {
      patientIds,
      facilityId: null,
      key: mobile,
      locale: this.locale(),
      entityId: environment.ENTITY_ID,
      isBackgroundProcess,
    };
    return this.records.ask(
      'schedules/getAllUnbilledEncounters',
      body,
      expects.recordOrNone<UnbilledReply>('encounters'),
    );
  }

  getAppointments(isBackgroundProcess = false): Observable<Appointment[]> {
    const mobile = this.session.getPersonMobile();
    const body = { facilityId: 'JA', mobile, includeCheckedInYN: 'Y', isBackgroundProcess };
    return this.records.ask('masters/getAppointments', body, expects.listOrNone<Appointment>());
  }

  getUnbilledServices(
    { facilityId, patientId, encounterId }: Pick<UnbilledEncounter, 'facilityId' | 'patientId' | 'encounterId'>,
    episodeType?: string,
  ): Observable<RecommendedService[]> {
    const body = { patientId, facilityId, encounterId, locale: this.locale(), ...(episodeType && { episodeType }) };
    return this.records.ask('masters/getUnbilledServices', body, expects.listOrNone<RecommendedService>());
  }

  checkInsEligiblityForService(query: EligibilityQuery, isBackgroundProcess?: boolean): Observable<Eligibility> {
    const body = { ...query, ...(isBackgroundProcess !== undefined && { isBackgroundProcess }) };
    // Spelt as the server does.
    return this.records.ask('schedules/checkInsuranceEligibiliyForService', body, expects.record<Eligibility>());
  }

  getErVisits(
    query: { patientsIds: string; specialityCode: string },
    isBackgroundProcess = false,
  ): Observable<ErVisit[]> {
    const body = { ...query, locale: this.locale(), isBackgroundProcess };
    return this.records.ask('schedules/getVisitsBySpeciality', body, expects.listOrNone<ErVisit>());
  }

  getAllClinicCareElements(query: CareElementQuery): Observable<CareElement[]> {
    return this.records.ask('masters/listAllHomeCareServices', query, expects.listOrNone<CareElement>());
  }

  /** Yields the whole reply. */
  getApptAdditionalDtls(query: { facilityId: string; apptNo: string }): Observable<ApiResponse<AppointmentRow[]>> {
    return this.records.ask('masters/getApptAdditionalDtls', query, expects.whole(expects.list<AppointmentRow>()));
  }

  /** Yields the whole reply. */
  getCareServiceList(): Observable<ApiResponse<{ directiveCode: string; serviceAppointmentBookingGrp?: string }[]>> {
    const body = { entityId: environment.ENTITY_ID, locale: this.locale() };
    return this.records.ask('masters/kioskCareServiceList', body, expects.whole(expects.listOrNone()));
  }

  private locale(): string {
    return this.language.getCurrentLanguage();
  }
}
