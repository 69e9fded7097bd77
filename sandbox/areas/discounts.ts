import { whole, type SandboxApi } from '../api.ts';
import { PROMO_CODES } from '../data/loyalty.ts';
import { applyDiscount, feeOf, LEAST_POINTS, members, POINTS_PER_RIYAL, POINTS_STEP } from '../rules/discounts.ts';
import { userName } from '../rules/identities.ts';

/** Promo codes, and the points and coupons of the loyalty programme. What a booking spends is in `rules/discounts.ts`. */
export function discounts(api: SandboxApi): void {
  api.platform('/persons/getPromoCodes', () => ({
    applicablepromocodedtls: Object.keys(PROMO_CODES).map((promoCode) => ({ promoCode })),
    promoInfo: [],
    appliedpromocodedtls: [],
  }));

  // Its status is in capitals.
  api.platform('/persons/applyPromoCode', ({ state, account, body }) =>
    whole({ STATUS: 'SUCCESS', data: applyDiscount(state, account, body) }),
  );

  api.records('/coupon/getPointsInfo', ({ state, account, body }) => {
    const rules = {
      pointsMultiple: POINTS_PER_RIYAL,
      minIncrement: LEAST_POINTS,
      allowedMultiple: POINTS_STEP,
      incrementMultiple: POINTS_STEP,
    };
    const member = members(state).get(account.personId);
    if (!member) return { ...rules, availablePoints: null };
    const worth = body.patientPayable ? feeOf(body.patientPayable, body.chargeStr) * POINTS_PER_RIYAL : Infinity;
    return {
      ...rules,
      availablePoints: member.points,
      maxIncrement: Math.floor(Math.min(member.points, worth)),
      expiryDetails: { value: Math.min(member.expiring, member.points) },
    };
  });

  // A package's own coupon is for its checkout alone.
  api.records('/coupon/getCoupons', ({ state, account, body }) => {
    const coupons = (body.loyaltyId === userName(account) && members(state).get(account.personId)?.coupons) || [];
    return coupons.filter(({ wellnessCouponInfo }) =>
      [undefined, body.package?.code].includes(wellnessCouponInfo?.code),
    );
  });
}
