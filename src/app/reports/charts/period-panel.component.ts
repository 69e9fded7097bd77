import { Component, booleanAttribute, computed, input, linkedSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ChartPeriod } from '../../shared/charts/templates';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { ShownPipe } from '../../shared/pipes/moment';
import { LineChartComponent } from './line-chart.component';
import { RangeMarkComponent } from './range-mark.component';
import { type Limits, type Reading, isOnLine, limitsOf, lineOf, readingsIn } from './readings';

export type PanelView = 'TABLE' | 'GRPAH';

/** The readings of a period that the patient chooses, as a table or a chart. Each panel has its own choice. */
@Component({
  selector: 'app-period-panel',
  imports: [IonIcon, LineChartComponent, ListEndDirective, MeasuredPipe, RangeMarkComponent, ShownPipe, TranslatePipe],
  templateUrl: './period-panel.component.html',
  styleUrl: './period-panel.component.css',
})
export class PeriodPanelComponent {
  /** What is measured. */
  readonly name = input.required<string>();
  /** In the order of the table, newest first. */
  readonly readings = input.required<readonly Reading[]>();
  readonly periods = input.required<readonly ChartPeriod[]>();
  readonly firstView = input<PanelView>('GRPAH');
  /** A reading of the period's first instant belongs to it. */
  readonly withFirstInstant = input(false, { transform: booleanAttribute });
  /** Of the chart; without any it has no range. The table marks each reading by its own. */
  readonly limits = input<Limits>();
  readonly noTime = input(false, { transform: booleanAttribute });

  protected readonly selectedTimeTab = linkedSignal(() => this.periods()[0]);
  protected readonly viewMode = linkedSignal(() => this.firstView());
  protected readonly shown = computed(() =>
    readingsIn(this.readings(), this.selectedTimeTab(), this.withFirstInstant()),
  );
  private readonly line = computed(() => lineOf(this.readings()));
  protected readonly drawn = computed(() => this.shown().filter((reading) => isOnLine(reading, this.line())));
  /** Readings such as "120/80" have a table alone. */
  protected readonly hasChart = computed(() => this.readings().some((reading) => isOnLine(reading, this.line())));
  /** Beneath a chart they are all built, one portion after the other. */
  protected readonly rows = builtRows({ portion: 50, startsAnewWith: this.selectedTimeTab });
  protected readonly views: readonly { mode: PanelView; label: string; icon: string }[] = [
    { mode: 'TABLE', label: 'CHART#VIEW#TABLE', icon: './assets/icon/careplan/table.svg' },
    { mode: 'GRPAH', label: 'CHART#VIEW#GRAPH', icon: './assets/icon/careplan/graph.svg' },
  ];
  protected readonly limitsOf = limitsOf;
}
