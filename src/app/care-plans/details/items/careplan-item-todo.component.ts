import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { checkmarkDoneOutline, createOutline } from 'ionicons/icons';

import { Steps } from '../../../core/http/steps';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { EmptyStateComponent } from '../../../shared/widgets/empty-state.component';
import { planRouteId, taskRouteId } from '../../data/care-plan-rules';
import type { CarePlan, CarePlanTask, WorkflowEventInfo } from '../../data/care-plan.types';
import { OpenTask } from '../../open-task';

/** What is to do in a care plan. */
@Component({
  selector: 'app-careplan-item-todo',
  imports: [EmptyStateComponent, IonIcon, TranslatePipe],
  providers: [OpenTask, Steps],
  template: `
    <div class="v-section">
      <h2>{{ 'CAREPLAN#TODO#TITLE' | translate }}</h2>
      <button type="button" class="v-link" (click)="openCalendar()">
        {{ 'CAREPLAN#TODO#VIEWCALENDAR' | translate }}
      </button>
    </div>
    @if (todoTasks().length) {
      <div class="v-card v-rows">
        @for (task of todoTasks(); track taskRouteId(task)) {
          <button type="button" class="v-row" (click)="openTaskDetails(task)">
            <span class="v-icon-square"><ion-icon [icon]="icons.createOutline" aria-hidden="true" /></span>
            <span class="v-grow"
              ><b class="v-strong"
                ><bdi>{{ task.task_desc }}</bdi></b
              ></span
            >
            <span class="v-radio" aria-hidden="true"></span>
          </button>
        }
      </div>
    } @else {
      <app-empty-state compact text="CAREPLAN#TODO#NONE" [icon]="icons.checkmarkDoneOutline" />
    }
  `,
})
export class CareplanItemTodoComponent {
  private readonly tasks = inject(OpenTask);
  private readonly navigation = inject(NavController);

  readonly careplan = input.required<CarePlan>();
  readonly todoTasks = input.required<CarePlanTask[]>();
  /** The reply to which the tasks belong. */
  readonly info = input.required<WorkflowEventInfo>();

  protected readonly taskRouteId = taskRouteId;
  protected readonly icons = { checkmarkDoneOutline, createOutline };

  protected openTaskDetails(task: CarePlanTask): void {
    void this.tasks.open(task, this.info());
  }

  protected openCalendar(): void {
    void this.navigation.navigateForward(`/careplan-calendar/${planRouteId(this.careplan())}`);
  }
}
