import { Component, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonLabel } from '@ionic/angular/ion-label';
import { NavController } from '@ionic/angular/nav-controller';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { chevronForward, clipboardOutline } from 'ionicons/icons';

import { CAREPLAN_TABS } from '../../core/constants/record-screens';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { groupData } from '../../core/util/groups';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { planRouteId } from '../data/care-plan-rules';
import { CarePlanService } from '../data/care-plan.service';
import type { CarePlan } from '../data/care-plan.types';
import { CareplansActiveFilterPipe } from '../parts/careplans-active-filter.pipe';
import { PlanPeriodPipe } from '../parts/plan-period.pipe';

/** The family's care plans. */
@Component({
  selector: 'app-careplans',
  imports: [
    CareplansActiveFilterPipe,
    EmptyStateComponent,
    IonIcon,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    ListEndDirective,
    LoadStateComponent,
    PageComponent,
    PlanPeriodPipe,
    TranslatePipe,
  ],
  templateUrl: './careplans.page.html',
  styleUrl: './careplans.page.css',
})
export class CareplansPage {
  private readonly _service = inject(CarePlanService);
  private readonly navigation = inject(NavController);
  /** The list also stands below a patient's record. */
  private readonly address = inject(Router).url.split(/[?#]/)[0];

  protected readonly tabs = CAREPLAN_TABS;
  protected readonly selectedTabCode = signal<string>(CAREPLAN_TABS[0].code);
  protected readonly careplans = new Load(() => this._service.getCarePlansForPerson());
  protected readonly built = builtRows({ startsAnewWith: this.selectedTabCode });
  protected readonly icons = { chevronForward, clipboardOutline };

  constructor() {
    this.careplans.load();
  }

  protected byPatient(plans: CarePlan[]): { patient: CarePlan; list: CarePlan[] }[] {
    return groupData(plans, ({ patient_id }) => patient_id).map((list) => ({ patient: list[0], list }));
  }

  protected open(plan: CarePlan): void {
    void this.navigation.navigateForward(`${this.address}/${planRouteId(plan)}`);
  }
}
