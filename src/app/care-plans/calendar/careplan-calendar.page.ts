import { Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { map, of, switchMap, tap } from 'rxjs';

import { Steps } from '../../core/http/steps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Load } from '../../shared/widgets/load-state/load';
import { PageComponent } from '../../shared/widgets/page.component';
import { isComplete } from '../data/care-plan-rules';
import { CarePlanService } from '../data/care-plan.service';
import type { CarePlan, CarePlanCalendarEntry } from '../data/care-plan.types';
import { loadWithTasks } from '../data/load-with-tasks';
import { OpenTask } from '../open-task';
import { PlanPatientComponent } from '../parts/plan-patient.component';
import { dayOf } from './month';
import { TaskCalendarComponent } from './task-calendar.component';
import type { CalendarTask } from './timeline';

/** On which days a care plan asks for what. */
@Component({
  selector: 'app-careplan-calendar',
  imports: [PageComponent, PlanPatientComponent, TaskCalendarComponent, TranslatePipe],
  template: `
    <app-page [heading]="'TAB#LBL#CALENDAR' | translate">
      @if (careplan) {
        <app-plan-patient [patientId]="careplan.patient_id" />
      }
      <app-task-calendar
        emptyText="CAREPLAN#CALENDAR#EMPTY"
        [tasks]="tasks"
        (opened)="openTask.ofPlan(careplan!, $event)"
      />
    </app-page>
  `,
  providers: [OpenTask, Steps],
})
export class CareplanCalendarPage {
  private readonly service = inject(CarePlanService);
  protected readonly openTask = inject(OpenTask);

  private readonly id = String(inject(ActivatedRoute).snapshot.params['id']).split('_');
  protected careplan: CarePlan | undefined;

  protected readonly tasks = new Load(() =>
    this.service.getCareplanById(this.id[0], this.id[1]).pipe(
      tap((plan) => (this.careplan = plan)),
      switchMap((plan) => (plan ? this.service.getCalendarForCarepan(plan) : of([]))),
      map((entries) => entries.flatMap(taskOf)),
    ),
  );

  constructor() {
    loadWithTasks(this.tasks);
  }
}

/** Each task has a card of its own, in the order in which they came. */
function taskOf(entry: CarePlanCalendarEntry, index: number): CalendarTask<CarePlanCalendarEntry>[] {
  const { task_date_time: at, task_desc: title = '', task_status_code: status, status_date_time: changedAt } = entry;
  if (!at) return [];
  const isDone = isComplete(status, entry.task_status_on_completion);
  return [{ day: dayOf(at), title, isDone, changedAt, card: index, source: entry }];
}
