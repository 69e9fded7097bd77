import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, mapToResolve, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { Subject } from 'rxjs';

import { SessionStore } from '../../core/session/session.store';
import type { TaskRouteData } from './care-plan.types';
import { TaskResolver } from './task.resolver';

@Component({ template: '' })
class PageComponent {
  readonly data = inject(ActivatedRoute).snapshot.data;
}

describe('a task for its route', () => {
  const signedOut = new Subject<void>();
  const task = (task_desc: string): TaskRouteData => ({
    task: { task_ascn_no: 5, task_dtl_ascn_no: 1, task_desc },
    event_info: [],
    patient: undefined,
  });
  const dataAt = async (address: string) => {
    const harness = await RouterTestingHarness.create();
    return (await harness.navigateByUrl(address, PageComponent)).data;
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [
        { provide: SessionStore, useValue: { sessionCleared$: signedOut } },
        provideRouter([
          { path: 'task-details/:taskId', component: PageComponent, resolve: { details: mapToResolve(TaskResolver) } },
        ]),
      ],
    });
    TestBed.inject(TaskResolver).setData(task('first'), '5_1');
  });

  it('is the one stored last, until the sign-out', async () => {
    TestBed.inject(TaskResolver).setData(task('second'), '5_1');
    expect(await dataAt('/task-details/5_1')).toEqual({ details: task('second') });
  });

  it.each(['an unknown task', 'another person'])('is none for %s', async (whose) => {
    if (whose === 'another person') signedOut.next();
    expect(await dataAt(`/task-details/${whose === 'another person' ? '5_1' : '5_2'}`)).toEqual({ details: {} });
  });
});
