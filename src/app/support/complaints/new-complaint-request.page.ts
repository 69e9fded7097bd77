import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { PageComponent } from '../../shared/widgets/page.component';
import { SampleChoicesComponent } from '../../shared/widgets/sample-choices.component';
import { SampleNoteComponent } from '../sample-note.component';

/** A sample form: it keeps nothing and sends nothing. */
@Component({
  selector: 'app-new-complaint-request',
  imports: [IonButton, PageComponent, SampleChoicesComponent, SampleNoteComponent],
  template: `
    <app-page lang="en" heading="New Complaint">
      <app-sample-note />
      <div class="fields">
        <app-sample-choices [fields]="choices" />
        <label>
          <span class="in-label">Subject</span>
          <span class="in-field"><input class="in-text" placeholder="Subject" /></span>
        </label>
        <label>
          <span class="in-label">Description</span>
          <span class="in-field in-area">
            <textarea class="in-text" rows="5" placeholder="Enter your message here"></textarea>
          </span>
        </label>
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
export class NewComplaintRequestPage {
  protected readonly choices = [
    { label: 'My complaint is against', choices: ['Payer', 'Regulator', 'Provider'] },
    { label: 'Category', choices: ['Grievance', 'Payment delay', 'Other'] },
  ];
}
