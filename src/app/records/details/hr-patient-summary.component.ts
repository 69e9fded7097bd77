import { Component, type OnChanges, inject, input } from '@angular/core';
import { clipboardOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { SUMMARY_SECTIONS } from '../../core/constants/record-screens';
import type { PartsOf } from '../../core/requests/joined-reads';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { ClinicalReadsService, type Finding } from '../data/clinical-reads.service';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import { ClinicalSummaryComponent } from '../parts/clinical-summary.component';
import { MissingPartComponent } from '../parts/missing-part.component';

/** Allergies, diagnoses and procedures. */
@Component({
  selector: 'app-hr-patient-summary',
  imports: [ClinicalSummaryComponent, EmptyStateComponent, LoadStateComponent, MissingPartComponent],
  template: `
    <app-load-state failedText="HRSUMMARY#LOAD#ERROR" [of]="summary">
      @if (summary.value(); as known) {
        @if (!known.isWhole) {
          <app-missing-part (again)="summary.load()" />
        }
        <app-summary-ui [summary]="known.history" />
      }
      <app-empty-state
        empty
        text="HRSUMMARY#NODATA#HEAD#MSG"
        hint="HRSUMMARY#NODATA#SUBHEADER#MSG"
        [icon]="clipboardOutline"
      />
    </app-load-state>
  `,
  styles: `
    [aria-busy='true'],
    app-missing-part {
      margin-top: var(--v-space-4);
    }
  `,
})
export class HrPatientSummaryComponent implements OnChanges {
  readonly patient = input.required<RecordPatient>();

  private readonly reads = inject(ClinicalReadsService);
  protected readonly summary = new Load(
    () => this.reads.getPatientSummary(this.patient()).pipe(map(inSections)),
    ({ list }) => !list.length,
  );
  protected readonly clipboardOutline = clipboardOutline;

  ngOnChanges(): void {
    this.summary.load();
  }
}

function inSections(findings: PartsOf<Finding>) {
  const entriesOf = (section: string) => findings.list.filter(({ attribute }) => attribute === section);
  return {
    ...findings,
    history: Object.fromEntries(SUMMARY_SECTIONS.map(({ attribute }) => [attribute, entriesOf(attribute)])),
  };
}
