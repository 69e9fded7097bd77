import { inject } from '@angular/core';
import { type CanActivateFn, Router } from '@angular/router';

import { RECORDS } from './addresses';
import { RecordPatients } from '../../shared/patient-card/record-patients';

/** Nothing of a record opens, nor is asked for, unless the patient is one of the account's. */
export const LinkedPatientGuard: CanActivateFn = ({ params }) =>
  !!inject(RecordPatients).find(params['patientId'] as string) || inject(Router).parseUrl(RECORDS);
