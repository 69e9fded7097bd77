import type { Provider } from '@angular/core';
import { delay, of } from 'rxjs';

import { DRUGS } from '../../../sandbox/data/drugs';
import { DomainCodesService } from '../../app/core/requests/domain-codes.service';
import { LinkedPatients } from '../../app/core/session/linked-patients';

const PATIENTS = [
  { uhid: 'U1', personid: 'P1', personname: 'Nora Al-Harbi', gender: 'F', dob: '1988-04-12', mobile: '+966505550142' },
];

/** What fields look up: the server's medicines, and the account's patient U1. */
export const DEMO_LISTS: Provider[] = [
  {
    provide: DomainCodesService,
    useValue: {
      getMasterLinkedData: (_domain: string, text = '') =>
        of(DRUGS.filter((drug) => JSON.stringify(drug).toLowerCase().includes(text.toLowerCase()))).pipe(delay(300)),
    },
  },
  { provide: LinkedPatients, useValue: { getALlLinkedPatients: () => PATIENTS } },
];
