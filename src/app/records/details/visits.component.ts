import { Component, input } from '@angular/core';

import type { RecordPatient } from '../../records/data/record-patients';

/** All visits of a patient, year by year. */
@Component({ selector: 'app-visits', template: '' })
export class VisitsComponent {
  readonly selectedPatient = input.required<RecordPatient>();
}
