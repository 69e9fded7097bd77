import { Component, input } from '@angular/core';

import type { LinkedPatient } from '../../core/session/session.types';
import { photoOf } from '../../family/data/photo';
import { PatientAvatarComponent } from '../../shared/widgets/patient-avatar.component';

/** The patient whom the address names, or the default picture. */
@Component({
  selector: 'app-sample-patient',
  imports: [PatientAvatarComponent],
  template: `
    @let shown = patient();
    <app-patient-avatar
      [image]="shown ? photoOf(shown) : './assets/icon/user_grey.svg'"
      [personname]="shown?.personname"
    />
  `,
  styles: `
    :host {
      display: inline-grid;
    }
  `,
})
export class SamplePatientComponent {
  readonly patient = input<LinkedPatient>();

  protected readonly photoOf = photoOf;
}
