import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendarClearOutline, personOutline } from 'ionicons/icons';

import type { CarePlan } from '../data/care-plan.types';
import { PlanPeriodPipe } from './plan-period.pipe';

/** When a care plan runs, and for whom. */
@Component({
  selector: 'app-plan-facts',
  imports: [IonIcon, PlanPeriodPipe],
  template: `
    <span><ion-icon [icon]="icons.calendarClearOutline" aria-hidden="true" />{{ careplan() | planPeriod }}</span>
    @if (careplan()._patientName; as name) {
      <span><ion-icon [icon]="icons.personOutline" aria-hidden="true" />{{ name }}</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      gap: var(--v-space-1);
      color: var(--v-text-2);
      font: var(--v-type-small);
    }
    span {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
    }
    ion-icon {
      flex: none;
      font-size: 18px;
    }
  `,
})
export class PlanFactsComponent {
  readonly careplan = input.required<CarePlan>();

  protected readonly icons = { calendarClearOutline, personOutline };
}
