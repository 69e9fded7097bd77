import { Component, ElementRef, afterRenderEffect, effect, inject, input, untracked } from '@angular/core';
import { pulseOutline } from 'ionicons/icons';
import { concatMap } from 'rxjs';

import { holdOnPage } from '../../core/ui/centre-in';
import { ClinicalReadsService } from '../../records/data/clinical-reads.service';
import { MissingPartComponent } from '../../records/parts/missing-part.component';
import type { RecordPatient } from '../../shared/patient-card/record-patients';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { vitalParameters } from '../data/vital-parameters';
import { ParameterCardComponent } from './parameter-card.component';

/** A patient's vital signs over time. */
@Component({
  selector: 'app-hr-parameters',
  imports: [EmptyStateComponent, LoadStateComponent, MissingPartComponent, ParameterCardComponent],
  template: `
    <app-load-state [of]="parameters">
      <div class="v-stack">
        @if (!parameters.value()?.isWhole) {
          <app-missing-part (again)="parameters.load()" />
        }
        @for (parameter of parameters.value()?.list; track parameter.eventCode) {
          <app-parameter-card
            withFirstInstant
            [patient]="patient()"
            [parameter]="parameter"
            [isOpenAtFirst]="'' + parameter.eventCode === selectedParameter()"
          />
        }
      </div>
      <app-empty-state empty text="CHART#NONE" [icon]="pulseOutline" />
    </app-load-state>
  `,
  styles: `
    :host {
      display: block;
      padding-top: var(--v-space-4);
    }
  `,
})
export class HrParametersComponent {
  private readonly reads = inject(ClinicalReadsService);

  readonly patient = input.required<RecordPatient>();
  /** Event code of the one to open at first. It comes into view. */
  readonly selectedParameter = input('');

  protected readonly parameters = new Load(
    () => this.reads.getVitalsForPatient(this.patient()).pipe(concatMap(vitalParameters)),
    ({ list }) => !list.length,
  );
  protected readonly pulseOutline = pulseOutline;

  constructor() {
    effect(() => {
      this.patient();
      untracked(() => this.parameters.load());
    });
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const showing = afterRenderEffect(() => {
      const head = this.parameters.value() && this.selectedParameter() && host.querySelector('[aria-expanded=true]');
      if (!head) return;
      showing.destroy();
      void holdOnPage(head);
    });
  }
}
