import type { Directive } from '../../src/app/core/master/master.types.ts';
import { localized, type Text } from '../text.ts';
import { WEEKDAYS } from './doctors.ts';

const DAYS = Object.fromEntries(WEEKDAYS.map((day) => [day, day !== 'fri']));

const offer = (facilityId: string, charge: string, more: object = {}, expires = '2099-12-31 00:00') => ({
  facilityId,
  starts: '2020-01-01 00:00',
  expires,
  controls: {
    charge,
    chargeCurrency: 'SAR',
    payableOnline: 'false',
    daysAvailable: DAYS,
    maxRequestDaysAhead: 10,
    ...more,
  },
});

const concept = (code: string, name: Text, detail: Text, facilities: object[]) => ({
  code,
  name: localized(name),
  detail: localized(detail, 'description'),
  facilities,
});

/** For what a clinic calls patients back. */
export const PHONE_CONSULTATIONS: Directive = {
  code: 'ECONSULT',
  directiveGroup: 'ECONSULT',
  concepts: [
    concept(
      'CALLMED',
      { en: 'Questions about a medicine', ar: 'أسئلة عن دواء' },
      {
        en: 'A pharmacist calls you and looks at your prescriptions with you.',
        ar: 'يتصل بك صيدلي ويراجع معك وصفاتك.',
      },
      [offer('10', '0'), offer('20', '0', {}, '2020-12-31 00:00')],
    ),
    concept(
      'CALLDOC',
      { en: 'Advice from a family doctor', ar: 'نصيحة من طبيب الأسرة' },
      { en: 'For symptoms that don’t need an examination.', ar: 'للأعراض التي لا تحتاج إلى فحص.' },
      [offer('10', '60', { payableOnline: 'true' }), offer('20', '60', { payableOnline: 'true' })],
    ),
  ],
  facilities: ['10', '20'].map((facilityId) => ({ facilityId, controls: { notification: 'SMS' } })),
};
