import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { getMoment } from '../../core/util/dates';
import { CustomInputGroupComponent } from '../../shared/inputs/input-group.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { SampleChoicesComponent } from '../../shared/widgets/sample-choices.component';
import { REQUEST_CHOICES } from './sample-data';

/** A sample form: it keeps nothing and sends nothing. */
@Component({
  selector: 'app-new-eligibility-request',
  imports: [CustomInputGroupComponent, IonButton, PageComponent, SampleChoicesComponent],
  template: `
    <app-page lang="en" heading="New Eligibility Request">
      <div class="fields">
        <app-sample-choices [fields]="fields" />
        <app-custom-input-group type="date" label="Service date" format="DD-MM-YYYY" [dateMax]="today" />
      </div>
      <div foot class="v-foot"><ion-button>Submit</ion-button></div>
    </app-page>
  `,
  styles: `
    .fields {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--v-space-4);
    }
  `,
})
export class NewEligibilityRequestPage {
  protected readonly fields = REQUEST_CHOICES;
  protected readonly today = getMoment().format('YYYY-MM-DD');
}
