import type { ClinicServiceDirective } from '../../src/app/clinic-services/data/clinic-service.types.ts';
import { localized, type Language, type Text } from '../text.ts';
import { OFFERINGS, offeringFor, type Offering } from './home-care/offerings.ts';
import { SERVICE_CLINICS } from './service-clinics.ts';

const GROUPS: Record<string, Text> = {
  LB: { en: 'Laboratory', ar: 'المختبر' },
  RD: { en: 'Radiology', ar: 'الأشعة' },
  LBCHM: { en: 'Check-ups', ar: 'الفحوص الشاملة' },
  CONSULT: { en: 'Nurse’s room', ar: 'غرفة التمريض' },
};

interface Directive {
  group: keyof typeof GROUPS;
  name: Text;
  clinicCode: string;
  /** "*ALL": every one. */
  facilities: string[];
  /** The longest visit, in minutes. */
  longest?: number;
  offerings: Offering[];
}

type Plain = [code: string, en: string, ar: string, price: number, minutes: number, more?: Partial<Offering>];

const plain = (rows: Plain[]): Offering[] =>
  rows.map(([code, en, ar, price, minutes, more]) => ({ code, name: { en, ar }, price, minutes, ...more }));

const BLOOD = { en: 'Blood', ar: 'دم' };
const FASTING = {
  en: 'Eat nothing for 10 hours before the visit. Water is fine.',
  ar: 'لا تأكل شيئًا لمدة ١٠ ساعات قبل الزيارة، ويمكنك شرب الماء.',
};

/** What anybody may order for a visit to a clinic, by `directiveCode`. */
const DIRECTIVES: Record<string, Directive> = {
  LB: {
    group: 'LB',
    name: { en: 'Laboratory tests', ar: 'التحاليل المخبرية' },
    clinicCode: 'SVLAB',
    facilities: ['10', '20'],
    // The tests that a nurse also takes at home.
    offerings: OFFERINGS.LABHOME,
  },
  RD: {
    group: 'RD',
    name: { en: 'X-ray and ultrasound', ar: 'الأشعة السينية والموجات فوق الصوتية' },
    clinicCode: 'SVRAD',
    facilities: ['*ALL'],
    longest: 45,
    offerings: plain([
      ['XCHEST', 'Chest X-ray', 'أشعة الصدر', 120, 15],
      ['XKNEE', 'Knee X-ray', 'أشعة الركبة', 110, 15],
      ['USABD', 'Ultrasound of the abdomen', 'موجات فوق صوتية للبطن', 260, 30, { preparation: FASTING }],
      ['USTHY', 'Ultrasound of the thyroid', 'موجات فوق صوتية للغدة الدرقية', 220, 20],
      ['MAMMO', 'Mammogram', 'تصوير الثدي', 300, 30],
      ['DEXA', 'Bone density', 'كثافة العظام', 240, 20],
    ]),
  },
  CHK: {
    group: 'LBCHM',
    name: { en: 'Blood panels', ar: 'باقات تحاليل الدم' },
    clinicCode: 'SVCHK',
    facilities: ['10'],
    offerings: plain([
      ['PANBASE', 'Basic panel', 'الباقة الأساسية', 190, 15, { samples: [BLOOD], preparation: FASTING }],
      ['PANHEART', 'Heart panel', 'باقة القلب', 280, 15, { samples: [BLOOD], preparation: FASTING }],
      ['PANIRON', 'Fatigue panel', 'باقة الإرهاق', 240, 15, { samples: [BLOOD] }],
    ]),
  },
  NRS: {
    group: 'CONSULT',
    name: { en: 'Vaccines and dressings', ar: 'اللقاحات والضمادات' },
    clinicCode: 'SVNRS',
    facilities: ['10'],
    offerings: plain([
      ['VFLU', 'Flu vaccine', 'لقاح الإنفلونزا', 90, 15],
      ['VTET', 'Tetanus vaccine', 'لقاح الكزاز', 80, 15],
      ['DRESSCL', 'Dressing change', 'تغيير ضماد', 70, 15],
    ]),
  },
};

/** One row for each facility of a service. */
export function clinicDirectives(language: Language): ClinicServiceDirective[] {
  return Object.entries(DIRECTIVES).flatMap(([directiveCode, { group, name, clinicCode, facilities, longest }]) =>
    facilities.map((facilityId) => ({
      directiveCode,
      direciveGroupCode: group,
      directiveGroupLocale: { names: localized(GROUPS[group] ?? name) },
      localNames: localized(name),
      facilityId,
      clinicCode,
      ...(longest && { serviceDuration: longest }),
      service: name[language],
    })),
  );
}

/** Nothing for a directive that isn't a clinic's. "JA" asks for all facilities. */
export function clinicOfferings(directiveCode: string, language: Language) {
  if (!Object.hasOwn(DIRECTIVES, directiveCode)) return undefined;
  const { offerings, name, clinicCode } = DIRECTIVES[directiveCode];
  const clinic = SERVICE_CLINICS[clinicCode];
  return offerings.map((offering) => ({
    ...offeringFor(directiveCode, offering, language),
    directiveName: name[language],
    desc: offering.name[language],
    packageCalendarClinic: clinicCode,
    packageCalendarResourceCode: clinic?.resourceCode,
    packageCalendarResourceClass: clinic?.resourceClass,
  }));
}

export function findClinicOffering(code: unknown): Offering | undefined {
  return Object.values(DIRECTIVES)
    .flatMap(({ offerings }) => offerings)
    .find((offering) => offering.code === code);
}
