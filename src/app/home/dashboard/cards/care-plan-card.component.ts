import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { chevronForward, clipboardOutline } from 'ionicons/icons';
import { planRouteId, taskRouteId } from '../../../care-plans/data/care-plan-rules';
import type { CarePlan, CarePlanTask } from '../../../care-plans/data/care-plan.types';
import { OpenTask } from '../../../care-plans/open-task';
import { PlanFactsComponent } from '../../../care-plans/parts/plan-facts.component';
import { Steps } from '../../../core/http/steps';
import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { builtRows } from '../../../shared/directives/built-rows';
import { ListEndDirective } from '../../../shared/directives/list-end.directive';
import { AppointmentFilterPipe } from './appointment-filter';
import { EmptyStateComponent } from '../../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../../shared/widgets/load-state/load-state.component';
import { SubjectComponent } from '../../../shared/widgets/subject.component';
import { DashboardState } from '../dashboard.state';
import { CarePlansLoader } from '../loaders/care-plans';

/** The family's care plans with what is to do now. */
@Component({
  selector: 'app-care-plan-card',
  imports: [
    AppointmentFilterPipe,
    EmptyStateComponent,
    IonIcon,
    ListEndDirective,
    LoadStateComponent,
    PlanFactsComponent,
    SubjectComponent,
    TranslatePipe,
  ],
  providers: [OpenTask, Steps],
  template: `
    @let settings = config();
    @let plans = state.careplans | appointmentFilter: settings.filters;
    @let hasFailed = loader.plans.state() === 'failed';
    @if (settings.label && (plans.length || settings.showNoData || hasFailed)) {
      <h2>{{ settings.label | translate }}</h2>
    }
    @if (plans.length && !hasFailed) {
      @let shown = built.of(plans);
      @for (plan of shown.rows; track plan.event_accn_no + '_' + plan.event_dtl_accn_no) {
        <section class="v-card v-rows">
          <button type="button" class="v-row" (click)="open(plan)">
            <span class="v-icon-square"><ion-icon [icon]="icons.clipboardOutline" aria-hidden="true" /></span>
            <span class="v-grow">
              <span class="v-strong"
                ><bdi>{{ plan.chart_name }}</bdi></span
              >
              <app-plan-facts [careplan]="plan" />
            </span>
            <ion-icon class="flip-rtl" [icon]="icons.chevronForward" aria-hidden="true" />
          </button>
          @if (plan.todoTasks?.length) {
            <h3>{{ 'CAREPLAN#TODO#TITLE' | translate }}</h3>
            @for (task of plan.todoTasks; track taskRouteId(task)) {
              <button type="button" class="v-row task" (click)="openTaskDetails(task, plan)">
                <span class="v-grow"
                  ><b class="v-strong"
                    ><bdi>{{ task.task_desc }}</bdi></b
                  ></span
                >
                <app-subject [of]="[plan.chart_name, plan._patientName]" />
                <span class="v-radio" aria-hidden="true"></span>
              </button>
            }
          }
        </section>
      }
      <div [appListEnd]="shown.end" (reached)="built.more()"></div>
    } @else if (hasFailed || (settings.showNoData && loader.isOffered)) {
      <app-load-state compact failedText="CAREPLAN#ERROR#NOTLOADED" [of]="loader.plans">
        <app-empty-state compact text="HOME#NOCAREPLAN#ERROR" [icon]="icons.clipboardOutline" />
      </app-load-state>
    } @else if (settings.showNoData) {
      <app-empty-state compact text="HOME#NOCAREPLAN#ERROR" [icon]="icons.clipboardOutline" />
    }
  `,
  styles: `
    /* An absent card leaves no gap. */
    :host {
      display: contents;
    }
    h2 {
      margin: var(--home-heading);
    }
    h3 {
      padding: 0 var(--v-space-4);
      color: var(--v-text-2);
      font: var(--v-type-small-strong);
    }
    .task {
      min-height: 52px;
    }
    .task + .task::before {
      inset-inline-start: var(--v-space-4);
    }
  `,
})
export class CarePlanCardComponent {
  readonly item = input.required<DashboardElement>();

  protected readonly state = inject(DashboardState);
  protected readonly loader = inject(CarePlansLoader);
  private readonly tasks = inject(OpenTask);
  private readonly navigation = inject(NavController);

  protected readonly config = computed(() => this.item().config ?? {});
  protected readonly built = builtRows();
  protected readonly taskRouteId = taskRouteId;
  protected readonly icons = { chevronForward, clipboardOutline };

  protected open(plan: CarePlan): void {
    void this.navigation.navigateForward(`/careplans/${planRouteId(plan)}`);
  }

  protected openTaskDetails(task: Pick<CarePlanTask, 'task_ascn_no' | 'task_dtl_ascn_no'>, plan: CarePlan): void {
    void this.tasks.ofPlan(plan, task);
  }
}
