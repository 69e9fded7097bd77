import type { Practitioner } from '../../core/master/master.types';
import { ApptChargePipe } from './doctor-fee';

it.each<[type: string, kind: string, controls: Record<string, unknown>, charge: unknown]>([
  ['HOSPITAL', 'CHARGE', { locationCharges: [{ charges: 300, discountCharge: 250 }], charge: 100 }, 300],
  ['HOSPITAL', 'DISCOUNTCHARGE', { locationCharges: [], discountCharge: 80 }, 80],
  ['VIDEO', 'CHARGE', { charge: 100, videoConsultCharge: 150 }, 150],
  ['VIDEO', 'DISCOUNTCHARGE', { discountCharge: 80 }, false],
  ['VIDEO', 'OTHER', { charge: 100 }, undefined],
])('apptCharge: %s, %s of %j is %j', (type, kind, schedulerControls, charge) => {
  expect(new ApptChargePipe().transform({ schedulerControls } as unknown as Practitioner, type, kind)).toBe(charge);
});
