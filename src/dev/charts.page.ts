import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { getMoment } from '../app/core/util/dates';
import { PeriodPanelComponent } from '../app/reports/charts/period-panel.component';
import { vitalParameters } from '../app/reports/data/vital-parameters';
import { ParameterCardComponent } from '../app/reports/vitals/parameter-card.component';
import { FLOWSHEET_PERIODS } from '../app/shared/charts/templates';

const daysAgo = (days: number, time = '08:00') => `${getMoment().subtract(days, 'day').format('YYYY-MM-DD')} ${time}`;

/** Readings over time: a card that opens, and a panel with a normal range. */
@Component({
  selector: 'app-charts-page',
  imports: [IonContent, ParameterCardComponent, PeriodPanelComponent],
  template: `
    <ion-content>
      <div class="v-stack">
        @for (parameter of parameters; track parameter.eventCode) {
          <app-parameter-card withFirstInstant [parameter]="parameter" [isOpenAtFirst]="$first" />
        }
        <div class="v-card">
          <app-period-panel
            name="Temperature"
            noTime
            [readings]="temperatures"
            [periods]="periods"
            [limits]="{ low: 36, high: 37.5 }"
          />
        </div>
        <div class="v-card">
          <app-period-panel
            name="Temperature"
            firstView="TABLE"
            [readings]="temperatures"
            [periods]="periods"
            [limits]="{ low: 36, high: 37.5 }"
          />
        </div>
      </div>
    </ion-content>
  `,
})
export class ChartsPage {
  protected readonly periods = FLOWSHEET_PERIODS;
  protected readonly parameters = vitalParameters([
    ...[72, 75, 70, 77, 74].map((resultNum, index) => ({
      eventCode: 'HR',
      eventDesc: 'Heart rate',
      uom: 'bpm',
      resultNum,
      reportDateTime: daysAgo(index * 1.5),
    })),
    { eventCode: 'GLU', eventDesc: 'Blood sugar', uom: 'mmol/L', resultNum: 5.4, reportDateTime: daysAgo(20) },
  ]);
  protected readonly temperatures = [37.9, 37.2, 36.8, 35.8].map((value, index) => ({
    at: daysAgo(index, '20:10'),
    value,
    low: 36,
    high: 37.5,
  }));
}
