import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';

/** The choosers of a sample form, in English as all of it. Nobody reads what is chosen. */
@Component({
  selector: 'app-sample-choices',
  imports: [IonIcon],
  template: `
    @for (field of fields(); track field) {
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
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--v-space-4);
    }
    select:has([value='']:checked) {
      color: var(--v-text-3);
      font-weight: 400;
    }
  `,
})
export class SampleChoicesComponent {
  readonly fields = input.required<readonly { label: string; choices: readonly string[] }[]>();

  constructor() {
    addIcons({ chevronDown });
  }
}
