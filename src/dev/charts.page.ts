import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { getMoment } from '../app/core/util/dates';
import type { RecordPatient } from '../app/shared/patient-card/record-patients';
import { PeriodPanelComponent } from '../app/reports/charts/period-panel.component';
import { newestOfEach } from '../app/reports/data/vital-parameters';
import { PatientFlowsheetComponent } from '../app/reports/flowsheet/patient-flowsheet.component';
import { ReportTableComponent } from '../app/reports/results/report-table.component';
import type { ReportEvent } from '../app/reports/results/results.types';
import { ParameterCardComponent } from '../app/reports/vitals/parameter-card.component';
import { FLOWSHEET_PERIODS } from '../app/shared/charts/templates';

const daysAgo = (days: number, time = '08:00') => `${getMoment().subtract(days, 'day').format('YYYY-MM-DD')} ${time}`;

/** Readings over time: a card that opens, and a panel with a normal range. */
@Component({
  selector: 'app-charts-page',
  imports: [IonContent, PatientFlowsheetComponent, ParameterCardComponent, PeriodPanelComponent, ReportTableComponent],
  template: `
    <ion-content>
      <div class="v-stack">
        @for (parameter of parameters; track parameter.eventCode) {
          <app-parameter-card withFirstInstant [parameter]="parameter" [isOpenAtFirst]="$first" />
        }
        <app-patient-flowsheet [patient]="nora" />
        <div class="v-card"><app-report-table [reportEvents]="results" [selectedPatient]="nora" /></div>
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
  protected readonly nora = { patientId: 'PG-118203' } as RecordPatient;
  protected readonly results: ReportEvent[] = [
    { Code: 'HB', Test: 'Haemoglobin', Result_num: 108, Range: '120-160', Uom: 'g/L', 'Normalcy Ind': 'L' },
    { Code: 'NRBC', Test: 'Nucleated red cells', Result_num: 0, Range: '0-1', Uom: '/100', 'Normalcy Ind': 'N' },
    { Code: 'CRP', Test: 'C-reactive protein', Result_num: '9.20', Range: '<5', Uom: 'mg/L', 'Normalcy Ind': 'H' },
    { Code: 'FILM', Test: 'Blood film', Result_Str: 'Red cells are small and pale.<br/>No abnormal white cells.' },
  ];
  protected readonly periods = FLOWSHEET_PERIODS;
  protected readonly parameters = newestOfEach([
    ...[72, 75, 70, 77, 74].map((resultNum, index) => ({
      eventCode: 'HR',
      eventDesc: 'Heart rate',
      uom: 'bpm',
      resultNum,
      reportDateTime: daysAgo(1 + index * 1.5),
    })),
    { eventCode: 'GLU', eventDesc: 'Blood sugar', uom: 'mmol/L', resultNum: 5.4, reportDateTime: daysAgo(20) },
  ]);
  protected readonly temperatures = [37.9, 37.2, 36.8, 35.8].map((value, index) => ({
    at: daysAgo(index + 1, '20:10'),
    value,
    low: 36,
    high: 37.5,
  }));
}
