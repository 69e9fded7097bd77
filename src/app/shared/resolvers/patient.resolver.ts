import { Injectable, inject } from '@angular/core';
import type { ActivatedRouteSnapshot } from '@angular/router';
import type { LinkedPatient } from '../../core/session/session.types';
import { SessionStore } from '../../core/session/session.store';

/** The patient of the routes with a `patientId`, from the list that the opening page shows. */
@Injectable({ providedIn: 'root' })
export class PatientResolver {
  private patients: LinkedPatient[] = [];

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => this.setPatientList([]));
  }

  resolve(route: ActivatedRouteSnapshot): LinkedPatient | undefined {
    const id = route.params['patientId'] as string;
    return this.patients.find((patient) => patient.patientId === id || patient.uhid === id);
  }

  setPatientList(patients: LinkedPatient[]): void {
    this.patients = patients;
  }
}
