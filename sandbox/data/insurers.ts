import type { Text } from '../text.ts';

/** An insurance company: a payer group with the one payer and the one plan that it offers here. */
export interface Insurer {
  /** The customer group's code. */
  code: string;
  /** `BLNGGRPID`: the billing group under which its patients are settled. Some pages show it in place of a name. */
  billingGroupId: string;
  name: Text;
  payer: { code: string; name: Text };
  plan: { code: string; name: Text };
  /** What looking up a patient's policy with it gives. */
  lookup: 'policy' | 'failure' | 'nothing';
}

export const INSURERS: Insurer[] = [
  {
    code: 'RIMAL',
    billingGroupId: 'RIMAL-MUTUAL',
    name: { en: 'Rimal Mutual', ar: 'رمال للتأمين التعاوني' },
    payer: { code: 'RM01', name: { en: 'Rimal Health', ar: 'رمال للرعاية الصحية' } },
    plan: { code: 'RM-GOLD', name: { en: 'Family Gold', ar: 'العائلة الذهبية' } },
    lookup: 'policy',
  },
  {
    code: 'SAHEL',
    billingGroupId: 'SAHEL-COVER',
    name: { en: 'Sahel Cover', ar: 'الساحل للتأمين' },
    payer: { code: 'SC01', name: { en: 'Sahel Medical', ar: 'الساحل الطبية' } },
    plan: { code: 'SC-PLUS', name: { en: 'Care Plus', ar: 'الرعاية المميزة' } },
    lookup: 'policy',
  },
  {
    code: 'NAHDA',
    billingGroupId: 'NAHDA-ASSURANCE',
    name: { en: 'Nahda Assurance', ar: 'النهضة للتأمين' },
    payer: { code: 'NA01', name: { en: 'Nahda Corporate', ar: 'النهضة للشركات' } },
    plan: { code: 'NA-BASIC', name: { en: 'Essential', ar: 'الأساسية' } },
    lookup: 'failure',
  },
  {
    code: 'WADI',
    billingGroupId: 'WADI-TAKAFUL',
    name: { en: 'Wadi Takaful', ar: 'الوادي للتكافل' },
    payer: { code: 'WT01', name: { en: 'Wadi Care', ar: 'الوادي للرعاية' } },
    plan: { code: 'WT-SILVER', name: { en: 'Silver', ar: 'الفضية' } },
    lookup: 'nothing',
  },
];

export function findInsurer(code: unknown): Insurer | undefined {
  return INSURERS.find((insurer) => insurer.code === code);
}
