import { Component, Injector, inject, runInInjectionContext } from '@angular/core';
import { concatMap } from 'rxjs';

import { loadWithTasks } from '../../../care-plans/data/load-with-tasks';
import { vitalParameters } from '../../../reports/data/vital-parameters';
import { Load } from '../../../shared/widgets/load-state/load';
import { ClinicalReadsService } from '../../data/clinical-reads.service';
import { MissingPartComponent } from '../../parts/missing-part.component';
import { ReadingTilesComponent } from '../../parts/reading-tiles.component';
import { PatientSectionCard } from '../patient-section-card';
import { SectionCardComponent } from '../section-card.component';
import { SlidesBackDirective } from '../../../shared/directives/slides-back.directive';

/** The newest reading of each vital sign. */
@Component({
  selector: 'app-patient-parameters',
  imports: [MissingPartComponent, ReadingTilesComponent, SectionCardComponent, SlidesBackDirective],
  template: `
    <app-section-card [card]="this" [hasLink]="content.state() === 'content'">
      <div class="v-stack">
        @if (!content.value()?.isWhole) {
          <app-missing-part (again)="content.load()" />
        }
        <app-reading-tiles
          appSlidesBack
          [readings]="content.value()?.list"
          (chosen)="OpenFragment({ param: $event })"
        />
      </div>
      <app-reading-tiles loading />
    </app-section-card>
  `,
})
export class PatientParametersCard extends PatientSectionCard {
  private readonly reads = inject(ClinicalReadsService);
  private readonly injector = inject(Injector);

  readonly content = new Load(
    () => this.reads.getVitalsForPatient(this.patient()).pipe(concatMap(vitalParameters)),
    ({ list }) => !list.length,
  );

  /** And again once a task has been recorded, which may have been a reading. */
  override ngOnInit(): void {
    runInInjectionContext(this.injector, () => loadWithTasks(this.content));
  }
}
