import type { HomeCareServiceGroup } from '../../../src/app/home-care/data/home-care.types.ts';
import { localized, type Language, type Text } from '../../text.ts';
import { HOME_PACKAGES } from '../packages.ts';

/** What the patient finds under one heading; a group without one stands under "Others". */
const CATEGORIES = {
  '3': { name: { en: 'Care and therapy', ar: 'الرعاية والعلاج' }, logo: 'nursing' },
  '12': { name: { en: 'Tests', ar: 'التحاليل' }, logo: 'lab' },
  A1: { name: { en: 'Doctors', ar: 'الأطباء' }, logo: 'others' },
};

interface Group {
  name: Text;
  about: Text;
  logo: 'lab' | 'nursing' | 'physio' | 'others';
  category?: keyof typeof CATEGORIES;
  /** Minutes of the longest visit. */
  longest: number;
  rules: Partial<HomeCareServiceGroup>;
}

/** The teams that come to a patient's home, by `directiveCode`; each has a calendar of its own. */
const GROUPS = {
  LABHOME: {
    name: { en: 'Laboratory', ar: 'المختبر' },
    about: {
      en: 'A nurse takes your samples at home. Most results are in the app the next day.',
      ar: 'تأخذ الممرضة عيّناتك في المنزل، وتصلك معظم النتائج في التطبيق في اليوم التالي.',
    },
    logo: 'lab',
    category: '12',
    longest: 60,
    rules: {
      patientCanPlaceOrder: 'Y',
      disableInsuranceForService: 'Y',
      homeCareServiceTypeFilter: ['GENERAL', 'HORMONES', 'INFECTIONS'],
    },
  },
  NURSE: {
    name: { en: 'Nursing', ar: 'التمريض' },
    about: {
      en: 'Injections, infusions and care after an operation, given by a registered nurse.',
      ar: 'حقن وتسريب وريدي ورعاية بعد العمليات على يد ممرضة مرخّصة.',
    },
    logo: 'nursing',
    category: '3',
    longest: 120,
    rules: { patientCanPlaceOrder: 'Y', addtionalValidationForInsurance: 'Y' },
  },
  PHYSIO: {
    name: { en: 'Physiotherapy', ar: 'العلاج الطبيعي' },
    about: {
      en: 'A therapist plans a series of visits with you and trains with you at home.',
      ar: 'يضع المعالج معك خطة من عدة زيارات ويدرّبك في منزلك.',
    },
    logo: 'physio',
    category: '3',
    longest: 60,
    rules: { patientCanPlaceOrder: 'Y' },
  },
  DOCVISIT: {
    name: { en: "Doctor's visit", ar: 'زيارة طبيب' },
    about: {
      en: 'A family doctor speaks with you by video first, and then comes if you need to be examined.',
      ar: 'يتحدث معك طبيب الأسرة بالفيديو أولًا، ثم يزورك إذا احتجت إلى فحص.',
    },
    logo: 'others',
    category: 'A1',
    longest: 30,
    rules: { patientCanPlaceOrder: 'N', specialityToBookAppt: ['FAM'] },
  },
  WOUND: {
    name: { en: 'Wound care', ar: 'العناية بالجروح' },
    about: {
      en: 'After a short talk by video a nurse brings the right dressing for your wound.',
      ar: 'بعد محادثة قصيرة بالفيديو تحضر الممرضة الضماد المناسب لجرحك.',
    },
    logo: 'nursing',
    longest: 60,
    rules: { patientCanPlaceOrder: 'Y', enableAppointment: true },
  },
  // Found by their own pages, not in the list of services.
  [HOME_PACKAGES]: {
    name: { en: 'Health packages at home', ar: 'الباقات الصحية في المنزل' },
    about: { en: 'A nurse takes the samples of your package.', ar: 'تأخذ الممرضة عيّنات باقتك.' },
    logo: 'lab',
    longest: 60,
    rules: { patientCanPlaceOrder: 'Y', hideHomecareDirectSelection: 'Y' },
  },
} satisfies Record<string, Group>;

export type HomeCareGroupCode = keyof typeof GROUPS;

export const HOME_CARE_FACILITY = '10';

export function isHomeCareGroup(code: unknown): code is HomeCareGroupCode {
  return typeof code === 'string' && Object.hasOwn(GROUPS, code);
}

export function homeCareGroups(): HomeCareGroupCode[] {
  return Object.keys(GROUPS) as HomeCareGroupCode[];
}

export function groupName(code: HomeCareGroupCode): Text {
  return GROUPS[code].name;
}

/** The calendar of a group's team. */
export function teamOf(code: string): { clinicCode: string; resourceType: string; facilityId: string } {
  return { clinicCode: `HT-${code}`, resourceType: 'TEAM', facilityId: HOME_CARE_FACILITY };
}

/** A group as the app receives it. */
export function homeCareGroup(code: HomeCareGroupCode, language: Language): HomeCareServiceGroup {
  const { name, about, logo, category, longest, rules }: Group = GROUPS[code];
  const heading = category && CATEGORIES[category];
  return {
    directiveCode: code,
    service: name[language],
    localNames: localized(name),
    serviceLogo: logoOf(logo),
    serviceTemplate: `<p>${about[language]}</p>`,
    ...(heading && {
      directiveGroupCode: category,
      directiveGroupName: heading.name[language],
      directiveGroupLocale: localized(heading.name),
      directiveGroupLogo: logoOf(heading.logo),
    }),
    ...atClinic(code, language),
    serviceDuration: longest,
    ...rules,
  };
}

export function atClinic(code: string, language: Language): Partial<HomeCareServiceGroup> {
  const [clinicDesc, clinicAddress] = {
    en: ['Home visits', '12 Palm Gate Road, Riyadh'],
    ar: ['الزيارات المنزلية', '١٢ طريق بوابة النخيل، الرياض'],
  }[language];
  return { ...teamOf(code), clinicDesc, clinicAddress, clinicLocation: '24.7136,46.6753' };
}

/** The app brings these pictures. */
function logoOf(name: string): string {
  return `assets/icon/hcservices/${name}_service.svg`;
}
