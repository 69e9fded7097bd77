import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { pulseOutline } from 'ionicons/icons';
import { map } from 'rxjs';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { Load } from '../../../shared/widgets/load-state/load';
import { ClinicalReadsService } from '../../data/clinical-reads.service';
import { latestOfEach } from '../latest-of-each';
import { PatientSectionCard } from '../patient-section-card';
import { SectionCardComponent } from '../section-card.component';

/** The newest reading of each vital sign. */
@Component({
  selector: 'app-patient-parameters',
  imports: [IonIcon, SectionCardComponent, TranslatePipe],
  template: `
    <app-section-card [card]="this" [hasLink]="content.state() === 'content'">
      <div class="tiles">
        @for (reading of content.value(); track reading.eventCode) {
          <button type="button" class="v-card" (click)="OpenFragment({ param: reading.eventCode })">
            <ion-icon [icon]="pulseOutline" aria-hidden="true" />
            <span class="v-small name">{{ reading.eventDesc }}</span>
            <span class="v-title"
              ><bdi>{{ reading.resultNum | translate: 'NUMBERS' }}</bdi></span
            >
            <span class="v-caption v-quiet"
              ><bdi>{{ reading.uom }}</bdi></span
            >
          </button>
        }
      </div>
    </app-section-card>
  `,
  styleUrl: './patient-parameters.component.css',
})
export class PatientParametersCard extends PatientSectionCard {
  private readonly reads = inject(ClinicalReadsService);

  protected readonly pulseOutline = pulseOutline;
  readonly content = new Load(() => this.reads.getVitalsForPatient(this.patient()).pipe(map(latestOfEach)));
}
