import type { Text } from '../text.ts';

export interface ServiceDoctor {
  name: Text;
  /** Shown under the name. */
  title: Text;
  speciality: string;
  /** Facility ids. */
  at: string[];
  /** Without VAT. */
  charge: number;
  /** "N": the visit must be paid with its booking. */
  optionalPay?: 'N';
}

/** The doctors on duty in the emergency rooms, and those of the express clinics. No chooser lists them. */
export const SERVICE_DOCTORS: Record<string, ServiceDoctor> = {
  E1: {
    name: { en: 'Dr. Nasser Al-Otaibi', ar: 'د. ناصر العتيبي' },
    title: { en: 'Emergency physician', ar: 'طبيب طوارئ' },
    speciality: 'EMRS',
    at: ['10'],
    charge: 300,
  },
  E2: {
    name: { en: 'Dr. Hana Saadeh', ar: 'د. هناء سعادة' },
    title: { en: 'Senior emergency physician', ar: 'استشارية طب طوارئ' },
    speciality: 'EMRS',
    at: ['10'],
    charge: 340,
  },
  E3: {
    name: { en: 'Dr. Bilal Rahman', ar: 'د. بلال رحمن' },
    title: { en: 'Emergency physician', ar: 'طبيب طوارئ' },
    speciality: 'EMRS',
    at: ['20'],
    charge: 300,
  },
  X1: {
    name: { en: 'Dr. Aisha Al-Harbi', ar: 'د. عائشة الحربي' },
    title: { en: 'General practitioner', ar: 'طبيبة عامة' },
    speciality: 'GP',
    at: ['10', '20'],
    charge: 90,
  },
  X2: {
    name: { en: 'Dr. Sami Farouk', ar: 'د. سامي فاروق' },
    title: { en: 'General practitioner', ar: 'طبيب عام' },
    speciality: 'GP',
    at: ['10', '20'],
    charge: 90,
    optionalPay: 'N',
  },
};
