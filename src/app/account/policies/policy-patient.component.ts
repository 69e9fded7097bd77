import { Component, input } from '@angular/core';

import { PatientAvatarComponent } from '../../shared/widgets/patient-avatar.component';
import type { PolicyPatientRow } from './policy-row';

/** Whose policy it is. Children stand below the relationship, those marked `end` after the text. */
@Component({
  selector: 'app-policy-patient',
  imports: [PatientAvatarComponent],
  template: `
    <app-patient-avatar [image]="row().imageUrl" [personname]="row().title" />
    <div class="v-grow">
      <h2 class="v-strong">{{ row().title }}</h2>
      <span class="v-small v-quiet">{{ row().summary }}</span>
      <ng-content />
    </div>
    <ng-content select="[end]" />
  `,
  styles: `
    :host(.v-row) {
      box-sizing: border-box;
      padding-block: var(--v-space-3);
    }
  `,
  host: { class: 'v-row' },
})
export class PolicyPatientComponent {
  readonly row = input.required<PolicyPatientRow>();
}
