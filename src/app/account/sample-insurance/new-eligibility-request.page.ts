import { Component } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';

import { getMoment } from '../../core/util/dates';
import { CustomInputGroupComponent } from '../../shared/inputs/input-group.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { REQUEST_CHOICES } from './sample-data';

/** A sample form: it keeps nothing and sends nothing. */
@Component({
  selector: 'app-new-eligibility-request',
  imports: [CustomInputGroupComponent, IonButton, IonIcon, PageComponent],
  template: `
    <app-page lang="en" heading="New Eligibility Request">
      <div class="fields">
        @for (field of fields; track field) {
          <label>
            <span class="in-label">{{ field.label }}</span>
            <span class="in-field">
              <select class="in-text">
                <option value="" hidden>Select</option>
                @for (choice of field.choices; track choice) {
                  <option>{{ choice }}</option>
                }
              </select>
              <ion-icon name="chevron-down" aria-hidden="true" />
            </span>
          </label>
        }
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
    label > .in-field {
      position: relative;
      padding: 0;
    }
    select {
      align-self: stretch;
      padding-inline: 16px 44px;
      text-overflow: ellipsis;
      appearance: none;
    }
    select:has([value='']:checked) {
      color: var(--v-text-3);
      font-weight: 400;
    }
    select + ion-icon {
      position: absolute;
      inset-inline-end: 14px;
      pointer-events: none;
    }
  `,
})
export class NewEligibilityRequestPage {
  protected readonly fields = REQUEST_CHOICES;
  protected readonly today = getMoment().format('YYYY-MM-DD');

  constructor() {
    addIcons({ chevronDown });
  }
}
