import { Component, input, output } from '@angular/core';

import type { RecordPatient } from '../../records/data/record-patients';
import type { Facility } from '../../core/master/master.types';

/** The deposits of a patient at one facility. */
@Component({ selector: 'app-hr-deposits', template: '' })
export class HrDepositsComponent {
  readonly patient = input<RecordPatient>();
  /** The host changes it when there may be something new. */
  readonly refreshReports = input(0);
  /** Whose deposits are shown, at first and after each choice. */
  readonly facilityChange = output<{ selectedFacility: Facility }>();
}
