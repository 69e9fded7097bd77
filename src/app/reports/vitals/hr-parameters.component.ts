import { Component, input } from '@angular/core';

import type { RecordPatient } from '../../records/data/record-patients';

/** A patient's vital signs over time. */
@Component({ selector: 'app-hr-parameters', template: '' })
export class HrParametersComponent {
  readonly patient = input.required<RecordPatient>();
  /** Event code of the one to open at first. */
  readonly selectedParameter = input('');
}
