import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, mapToResolve, provideRouter, withRouterConfig } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Subject } from 'rxjs';
import { SessionStore } from '../../core/session/session.store';
import { PatientResolver } from './patient.resolver';
import { TaskResolver, type TaskRouteData } from './task.resolver';

@Component({ template: '' })
class PageComponent {
  readonly data = inject(ActivatedRoute).snapshot.data;
}

describe('route data', () => {
  const signedOut = new Subject<void>();
  const patients = [
    { uhid: 'H1', patientId: 'P1', personid: '1' },
    { uhid: 'P1', patientId: 'P2', personid: '2' },
  ];
  const task = (name: string): TaskRouteData => ({
    task: { task_ascn_no: 5, task_dtl_ascn_no: 1, name },
    event_info: {},
    patient: patients[0],
    task_group_summary: {},
  });

  const dataAt = async (address: string) => {
    const harness = await RouterTestingHarness.create();
    return (await harness.navigateByUrl(address, PageComponent)).data;
  };

  beforeEach(() => {
    const routes = [
      { path: 'task-details/:taskId', component: PageComponent, resolve: { details: mapToResolve(TaskResolver) } },
      {
        path: 'records/:patientId',
        children: [{ path: 'careplans', component: PageComponent, resolve: { info: mapToResolve(PatientResolver) } }],
      },
    ];
    TestBed.configureTestingModule({
      providers: [
        { provide: SessionStore, useValue: { sessionCleared$: signedOut } },
        provideRouter(routes, withRouterConfig({ paramsInheritanceStrategy: 'always' })),
      ],
    });
  });

  it('brings the task stored last under its key', async () => {
    TestBed.inject(TaskResolver).setData(task('first'), '5_1');
    TestBed.inject(TaskResolver).setData(task('second'), '5_1');
    expect(await dataAt('/task-details/5_1')).toEqual({ details: task('second') });
  });

  it('brings an empty record for an unknown task', async () => {
    expect(await dataAt('/task-details/5_2')).toEqual({ details: {} });
  });

  it.each([
    ['P1', patients[0]],
    ['P2', patients[1]],
    ['P3', undefined],
  ])('finds patient %s for a page below the record', async (id, info) => {
    TestBed.inject(PatientResolver).setPatientList(patients);
    expect(await dataAt(`/records/${id}/careplans`)).toEqual({ info });
  });

  it.each([
    ['/task-details/5_1', { details: {} }],
    ['/records/P1/careplans', { info: undefined }],
  ])('%s shows nothing of a person who has signed out', async (address, data) => {
    TestBed.inject(TaskResolver).setData(task('first'), '5_1');
    TestBed.inject(PatientResolver).setPatientList(patients);
    signedOut.next();
    expect(await dataAt(address)).toEqual(data);
  });
});
