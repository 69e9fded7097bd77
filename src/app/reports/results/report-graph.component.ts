import {
  Component,
  DestroyRef,
  type ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  viewChild,
} from '@angular/core';
import type { Chart } from 'chart.js';

import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { getMoment, inLanguage } from '../../core/util/dates';
import { MeasuredPipe } from '../../shared/pipes/measured';
import { MomentPipe } from '../../shared/pipes/moment';
import { NormalcyIndPipe } from '../../shared/pipes/normalcy';
import { isNumeric, limitsIn } from '../charts/readings';
import { type HistoryPoint, type ReportEventHistory, wordOf } from './history';

/** The stored values of one result, with its normal range shaded. */
@Component({
  selector: 'app-report-graph',
  imports: [MeasuredPipe, MomentPipe, NormalcyIndPipe, TranslatePipe],
  template: `
    <canvas #canvas role="img" [attr.aria-label]="event().Test"></canvas>
    <div class="v-hidden">
      <table [attr.aria-label]="event().Test">
        <thead>
          <tr>
            <th>{{ 'PARAM#TABLE#TTL#DATE' | translate }}</th>
            <th>{{ 'PARAM#TABLE#TTL#VALUE' | translate }}</th>
          </tr>
        </thead>
        <tbody>
          @for (point of points(); track $index) {
            <tr>
              <td>{{ point['Event Date'] | moment: 'D MMM YYYY, hh:mm a' : null : 'LOCALE' }}</td>
              <td>
                {{ point.Result_num | measured }} {{ event().Uom }}
                {{ wordOf(point['Normalcy Ind'] | normalcyind: 'type') | translate }}
              </td>
            </tr>
          }
        </tbody>
      </table>
    </div>
  `,
  styleUrl: '../charts/chart.css',
})
export class ReportGraphComponent {
  readonly eventhistory = input.required<readonly HistoryPoint[]>();
  readonly event = input.required<ReportEventHistory>();

  private readonly normalcy = inject(NormalcyIndPipe);
  private readonly measured = inject(MeasuredPipe);
  private readonly language = inject(LanguageService);
  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');
  private chart: Chart | undefined;
  private latest = 0;

  protected readonly wordOf = wordOf;
  /** Oldest first; what has no date or isn't a number has no place on an axis. */
  protected readonly points = computed(() =>
    this.eventhistory()
      .filter((point) => point['Event Date'] && isNumeric(point.Result_num))
      .sort((a, b) => a['Event Date'].localeCompare(b['Event Date'])),
  );

  constructor() {
    afterRenderEffect(() => void this.draw(this.points(), this.event()));
    inject(DestroyRef).onDestroy(() => {
      this.latest = -1;
      this.chart?.destroy();
    });
  }

  private async draw(points: readonly HistoryPoint[], event: ReportEventHistory): Promise<void> {
    const mine = ++this.latest;
    const { drawHistory } = await import('./history-drawing');
    if (mine !== this.latest) return;
    this.chart?.destroy();
    const language = this.language.getCurrentLanguage();
    const dateText = (point: HistoryPoint, format: string) =>
      inLanguage(getMoment(point['Event Date'], 'YYYY-MM-DD HH:mm'), language).format(format);
    this.chart = drawHistory(
      this.canvas().nativeElement,
      {
        name: event.Test ?? '',
        unit: event.Uom ?? '',
        range: limitsIn(event.Range),
        event: event.sourceEvent,
        points: points.map((point) => ({
          value: Number(point.Result_num),
          colour: this.normalcy.transform(point['Normalcy Ind'], 'color'),
          label: ['DD', 'MMM', 'YY'].map((format) => dateText(point, format)),
          date: dateText(point, 'D MMM YYYY, hh:mm a'),
        })),
      },
      (value) => this.measured.transform(value),
    );
  }
}
