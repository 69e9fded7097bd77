import assert from 'node:assert/strict';
import { test } from 'node:test';

import { clinicDirectives, clinicOfferings } from '../data/clinic-services.ts';
import { EXPRESS_SERVICES } from '../data/express-clinics.ts';
import type { HomeCareGroupCode } from '../data/home-care/groups.ts';
import { OFFERINGS, offeringFor } from '../data/home-care/offerings.ts';
import { PACKAGE_DIRECTIVES } from '../data/packages.ts';
import { FACILITY_SERVICES } from '../data/practitioners.ts';
import { chargeFor } from '../rules/charges.ts';
import { packageCharge } from '../rules/package-visits.ts';
import { serviceQuote } from '../rules/service-prices.ts';

type Price = [of: string, listed: unknown, asked: unknown];

const doctors = FACILITY_SERVICES.flatMap(({ facilityId, practitioners = [] }) =>
  practitioners.flatMap(({ resourceId: practitionerId, schedulerControls = {} }) =>
    ['HOSPITAL', 'VIDEO'].flatMap((visitType): Price[] => {
      const { charge, discountCharge, videoConsultCharge } = schedulerControls as Record<string, unknown>;
      const listed = visitType === 'VIDEO' ? videoConsultCharge : (discountCharge ?? charge);
      if (!listed) return [];
      const quote = chargeFor({ practitionerId, facilityId, visitType }, undefined, 'en');
      return [[`${practitionerId} ${visitType}`, listed, quote.patientPayableAmount]];
    }),
  ),
);
const packages = PACKAGE_DIRECTIVES.flatMap(({ concepts = [] }) => concepts).flatMap(({ code = '', facilities = [] }) =>
  (facilities as { facilityId: string; controls?: Record<string, unknown> }[]).flatMap(({ facilityId, controls }) => {
    const listed = controls?.['discountCharge'] ?? controls?.['charge'];
    return listed ? [[code, listed, packageCharge(code, facilityId).patientPayableAmount] as Price] : [];
  }),
);
const services = [
  ...Object.entries(OFFERINGS).flatMap(([group, offerings]) =>
    offerings.map((offering) => offeringFor(group as HomeCareGroupCode, offering, 'en')),
  ),
  ...clinicDirectives('en').flatMap(({ directiveCode = '' }) => clinicOfferings(directiveCode, 'en') ?? []),
  ...Object.entries(EXPRESS_SERVICES).map(([code, { price }]) => ({ code, serviceCost: price })),
].map(({ code, serviceCost }): Price => [code, serviceCost, serviceQuote(code).patientPayableAmount]);

for (const [kind, prices] of Object.entries({ doctors, packages, services })) {
  test(`what the lists name for ${kind} is what will be asked`, () => {
    assert.ok(prices.length > 5);
    for (const [of, listed, asked] of prices) assert.equal(Number(asked), Number(listed), of);
  });
}
