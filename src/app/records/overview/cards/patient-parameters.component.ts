import { Component, type OnChanges, inject } from '@angular/core';
import { map } from 'rxjs';

import { TaskStatusService } from '../../../care-plans/data/task-status';
import { vitalParameters } from '../../../reports/data/vital-parameters';
import { Load } from '../../../shared/widgets/load-state/load';
import { ClinicalReadsService } from '../../data/clinical-reads.service';
import { ReadingTilesComponent } from '../../parts/reading-tiles.component';
import { PatientSectionCard } from '../patient-section-card';
import { SectionCardComponent } from '../section-card.component';

/** The newest reading of each vital sign. */
@Component({
  selector: 'app-patient-parameters',
  imports: [ReadingTilesComponent, SectionCardComponent],
  template: `
    <app-section-card [card]="this" [hasLink]="content.state() === 'content'">
      <app-reading-tiles [readings]="content.value()" (chosen)="OpenFragment({ param: $event })" />
      <app-reading-tiles loading />
    </app-section-card>
  `,
})
export class PatientParametersCard extends PatientSectionCard implements OnChanges {
  private readonly reads = inject(ClinicalReadsService);
  private readonly tasks = inject(TaskStatusService);
  private loadedAt = this.tasks.changeCount();

  readonly content = new Load(() => this.reads.getVitalsForPatient(this.patient()).pipe(map(vitalParameters)));

  /** A value may have been recorded with a task since the page was last here. */
  ngOnChanges(): void {
    if (this.loadedAt === this.tasks.changeCount()) return;
    this.loadedAt = this.tasks.changeCount();
    this.content.refresh();
  }
}
