import { Injectable, inject } from '@angular/core';
import { type Observable, finalize, map, tap } from 'rxjs';

import { AppointmentIndex } from '../../visits/appointments/appointment-index';
import { DATE_FORMAT_DMY } from '../../core/constants/codes';
import { Attempts } from '../../core/http/attempts';
import { PatientFacilitiesService } from '../../core/requests/patient-facilities.service';
import { LinkedPatients } from '../../core/session/linked-patients';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient } from '../../core/session/session.types';
import { dayOf } from '../data/policy-lookup';
import { RegisterService } from '../data/register.service';
import type { PatientRegistrationRequest } from './registration-request';

/** Sends one form's requests, so that nobody is registered twice. */
@Injectable()
export class RegistrationSender {
  private readonly register = inject(RegisterService);
  private readonly attempts = inject(Attempts);
  private readonly facilities = inject(PatientFacilitiesService);
  private readonly session = inject(SessionStore);
  private readonly appointments = inject(AppointmentIndex);

  private readonly membersBefore = inject(LinkedPatients).getNumbers();

  /** Yields the patient's `uhid`. */
  send(request: PatientRegistrationRequest): Observable<string> {
    const step = this.register.addLinkedPatient(request).pipe(map(({ uhid }) => uhid));
    // An update may be repeated. It can bring another policy, or what an insurer missed, and so other prices.
    if (request.patientId) return step.pipe(finalize(() => this.appointments.markChanged()));
    const look = () =>
      this.facilities
        .updateLinkedPatients()
        .pipe(map((family) => family.find((one) => this.cameOf(request, one))?.uhid));
    // Somebody else may be registered before this one is tried again.
    const numbers = request.altIds.map(({ altId }) => altId).join();
    return this.attempts
      .once(`register ${numbers} for ${this.session.getPersonId()}`, step, look)
      .pipe(tap((uhid) => this.register.setLastRegisteredPatient(uhid)));
  }

  private cameOf({ altIds, dob, gender }: PatientRegistrationRequest, member: LinkedPatient): boolean {
    if (this.membersBefore.includes(member.uhid)) return false;
    const numbers = [member['national_id'], member['iqama_id']].filter(Boolean).map(String);
    if (numbers.length) return altIds.some(({ altId }) => numbers.includes(String(altId)));
    // The family's list names no document of a visitor.
    return dayOf(member.dob, DATE_FORMAT_DMY) === (dob ?? null) && member.gender === gender;
  }
}
