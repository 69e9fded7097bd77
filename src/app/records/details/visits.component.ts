import { Component, type OnChanges, inject, input } from '@angular/core';
import { calendarOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { ShownPipe } from '../../shared/pipes/moment';
import { builtRows } from '../../shared/directives/built-rows';
import { ListEndDirective } from '../../shared/directives/list-end.directive';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { ClinicalReadsService } from '../data/clinical-reads.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import type { Visit } from '../data/records.types';
import { OpenVisit } from '../parts/open-visit';
import { VisitCardComponent } from '../parts/visit-card.component';
import { visitsByYear } from './visits-by-year';

/** All visits of a patient, year by year. */
@Component({
  selector: 'app-visits',
  imports: [EmptyStateComponent, ListEndDirective, LoadStateComponent, ShownPipe, VisitCardComponent],
  providers: [OpenVisit],
  template: `
    <app-load-state failedText="VISIT#LOAD#ERROR" [of]="visits">
      @let shown = built.ofGroups(visits.value());
      @for (group of shown.rows; track group.year) {
        <h2>{{ group.year | shown: 'YEAR' : 'YYYY' }}</h2>
        <ul class="v-stack">
          @for (visit of group.list; track $index) {
            <li><app-visit-card [visit]="visit" (opened)="getDetailedVisit(visit)" /></li>
          }
        </ul>
      }
      <div [appListEnd]="shown.end" (reached)="built.more()"></div>
      <app-empty-state empty text="VISIT#NODATA#HEAD#MSG" hint="VISIT#NODATA#SUBHEADER#MSG" [icon]="calendarOutline" />
    </app-load-state>
  `,
  styles: `
    [aria-busy='true'] {
      margin-top: var(--v-space-4);
    }
    h2 {
      padding: var(--v-space-4) 0 10px;
    }
    ul {
      margin: 0;
      padding: 0;
      list-style: none;
    }
  `,
})
export class VisitsComponent implements OnChanges {
  readonly selectedPatient = input.required<RecordPatient>();

  private readonly reads = inject(ClinicalReadsService);
  private readonly openVisit = inject(OpenVisit);

  protected readonly visits = new Load(() =>
    this.reads.getVisitHistory(this.selectedPatient(), false).pipe(map((visits) => visitsByYear(visits))),
  );
  protected readonly built = builtRows({ startsAnewWith: () => this.selectedPatient() });
  protected readonly calendarOutline = calendarOutline;

  ngOnChanges(): void {
    this.visits.load();
  }

  protected getDetailedVisit(visit: Visit): void {
    void this.openVisit.getDetailedVisit(visit, this.selectedPatient());
  }
}
