import { Component, input } from '@angular/core';

import type { RecordPatient } from '../../records/data/record-patients';

/** Allergies, diagnoses and procedures. */
@Component({ selector: 'app-hr-patient-summary', template: '' })
export class HrPatientSummaryComponent {
  readonly patient = input.required<RecordPatient>();
}
