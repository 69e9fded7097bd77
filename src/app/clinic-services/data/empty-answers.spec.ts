import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';

import { signInFamily } from '../../../testing/family';
import { server } from '../../../testing/server';
import { ConsultTaskApiService } from '../../consultations/data/consult-task-api.service';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { ClinicServiceApiService } from './clinic-service-api.service';

const own = () => ({}) as never;
const services = () => TestBed.inject(ClinicServiceApiService);
const consultations = () => TestBed.inject(ConsultTaskApiService);
const express = () => TestBed.inject(ExpressClinicsService);

it.each<[string, () => Observable<unknown>, unknown]>([
  ['/masters/getUnbilledServices', () => services().getUnbilledServices(own()), []],
  ['/masters/listAllHomeCareServices', () => services().getAllClinicCareElements(own()), []],
  ['/schedules/getVisitsBySpeciality', () => services().getErVisits(own()), []],
  ['/persons/getTeamStatusForConcept', () => consultations().getTeamStatus(own()), []],
  [
    '/services/getConceptDetailsForDirective',
    () => consultations().getConceptDetails(own()),
    { status: 'SUCCESS', data: {} },
  ],
  ['/persons/listClinics', () => express().getExpressClinics(own()), { data: [] }],
  ['/persons/getClinicInfo', () => express().getExpressClinicsServices(own()), {}],
  ['/schedules/getavailability', () => express().getExpressClinicsSlots(own()), {}],
])('%s without data: there is nothing; a text in its place is a failure', async (path, ask, nothing) => {
  signInFamily();
  const seen: unknown[] = [];
  const watch = () => ask().subscribe({ next: (reply) => seen.push(reply), error: () => undefined });
  watch();
  await server.answerWhole(path, { status: 'SUCCESS' });
  watch();
  await server.answer(path, 'none');
  expect(seen).toEqual([nothing]);
});
