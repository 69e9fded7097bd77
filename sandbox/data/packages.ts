import type { Directive, MasterCodeList } from '../../src/app/core/master/master.types.ts';
import type {
  HealthPackage,
  PackageControls,
  PackageFacilityOffer,
  PackageServiceLine,
} from '../../src/app/packages/data/packages.types.ts';
import { localized, type Text } from '../text.ts';
import { listed } from './prices.ts';

/** The directive of the packages that also come home; home care has a group for them. */
export const HOME_PACKAGES = 'HOMEPKG';

const OPEN = '2099-12-31T23:59:00+03:00';
const EXPIRED = '2020-12-31T23:59:00+03:00';

const FASTING: Text = {
  en: 'Eat and drink nothing but water for 10 hours before your blood test.',
  ar: 'لا تأكل ولا تشرب سوى الماء لمدة ١٠ ساعات قبل فحص الدم.',
};

/** What packages hold. Those booked together share one appointment: "CS" all, "CET" those of the same type. */
const SERVICES: Record<
  string,
  { name: Text; picture: string; group?: 'CS' | 'CET'; concepts: Record<string, Service> }
> = {
  LB: {
    name: { en: 'Laboratory', ar: 'المختبر' },
    picture: 'lab_clr.svg',
    group: 'CS',
    concepts: {
      CBC: lab({ en: 'Blood count', ar: 'تعداد الدم' }),
      FBS: lab({ en: 'Fasting blood sugar', ar: 'سكر الدم الصائم' }),
      LIPID: lab({ en: 'Cholesterol', ar: 'الكوليسترول' }),
      HBA1C: lab({ en: 'Three-month blood sugar', ar: 'السكر التراكمي' }),
      TSH: lab({ en: 'Thyroid', ar: 'الغدة الدرقية' }),
      LIVER: lab({ en: 'Liver function', ar: 'وظائف الكبد' }),
      KIDNEY: lab({ en: 'Kidney function', ar: 'وظائف الكلى' }),
      FERR: lab({ en: 'Iron stores', ar: 'مخزون الحديد' }),
    },
  },
  RD: {
    name: { en: 'Radiology', ar: 'الأشعة' },
    picture: 'addservice/radiology_colored.svg',
    group: 'CET',
    concepts: {
      CHEST: { name: { en: 'Chest X-ray', ar: 'أشعة الصدر' }, type: 'XRAY', codes: 'XR' },
      ABDOMEN: { name: { en: 'Abdominal ultrasound', ar: 'موجات صوتية للبطن' }, type: 'ULTRASOUND', codes: 'US' },
      MAMMO: { name: { en: 'Mammogram', ar: 'تصوير الثدي' }, type: 'XRAY', codes: 'XR' },
    },
  },
  CN: {
    name: { en: 'Consultation', ar: 'استشارة' },
    picture: 'medical_report_clr.svg',
    concepts: {
      REVIEW: {
        name: { en: 'Doctor’s review of your results', ar: 'مراجعة الطبيب لنتائجك' },
        type: 'CON',
        specialities: ['FAM'],
      },
      HEART: {
        name: { en: 'Heart consultation', ar: 'استشارة القلب' },
        type: 'CON',
        specialities: ['CARD', 'FAM'],
      },
    },
  },
  PR: {
    name: { en: 'Tests with a doctor or nurse', ar: 'فحوصات مع طبيب أو ممرضة' },
    picture: 'actions/service_prim.svg',
    concepts: {
      ECG: { name: { en: 'Heart tracing (ECG)', ar: 'تخطيط القلب' }, type: 'PROC', codes: 'ECG' },
      // One doctor, and one calendar that master data knows nobody for.
      WOMAN: { name: { en: 'Well-woman examination', ar: 'فحص صحة المرأة' }, type: 'PROC', codes: 'D13,WOMAN' },
    },
  },
};

const PACKAGES: Record<string, Record<string, Package>> = {
  CHECKUP: {
    FULLCHECK: {
      name: { en: 'Full check-up', ar: 'الفحص الشامل' },
      priority: 1,
      speciality: 'GENERAL',
      offers: [offer('10', { charge: listed(650) }), offer('20', { charge: listed(690) })],
      instruction: FASTING,
      services: ['LB CBC', 'LB FBS', 'LB LIPID', 'RD CHEST', 'RD ABDOMEN', 'CN REVIEW'],
    },
    HEARTCHECK: {
      name: { en: 'Heart check', ar: 'فحص القلب' },
      priority: 3,
      speciality: 'HEART',
      offers: [offer('10', { charge: listed(480) }), offer('20', { charge: listed(480) })],
      filters: { minAge: 30, maxAge: 90 },
      services: ['CN HEART', 'PR ECG', 'LB LIPID'],
      consultation: 'ALL',
    },
    WOMANCHECK: {
      name: { en: 'Women’s check from 41', ar: 'فحص المرأة من سن ٤١' },
      priority: 5,
      speciality: 'WOMEN',
      offers: [offer('10', { charge: listed(540), discountCharge: listed(490) })],
      filters: { minAge: 41, maxAge: 90, gender: 'F' },
      services: ['PR WOMAN', 'RD MAMMO', 'LB FERR'],
    },
    WEIGHT: {
      name: { en: 'Weight programme', ar: 'برنامج الوزن' },
      priority: 6,
      speciality: 'HEART',
      offers: [offer('10', { charge: listed(900) })],
      filters: { minAge: 18, maxAge: 75 },
      services: ['LB HBA1C', 'LB TSH', 'CN REVIEW'],
      details: { preConsultationRequired: 'Y', specialitiesForConsultation: ['NUTR'] },
    },
    TRAVEL: {
      name: { en: 'Travel check', ar: 'فحص السفر' },
      priority: 9,
      speciality: 'GENERAL',
      offers: [{ ...offer('10', { charge: listed(260) }), expires: EXPIRED }],
      services: ['LB CBC', 'LB LIVER'],
    },
  },
  [HOME_PACKAGES]: {
    BLOODPANEL: {
      name: { en: 'Blood panel', ar: 'باقة تحاليل الدم' },
      priority: 2,
      speciality: 'GENERAL',
      offers: [offer('10', { charge: listed(320) }), offer('20', { charge: listed(320) })],
      instruction: FASTING,
      services: ['LB CBC', 'LB LIVER', 'LB KIDNEY', 'LB TSH'],
      details: { modeOfServices: ['HC'] },
    },
    VITAMINS: {
      name: { en: 'Vitamin test', ar: 'فحص الفيتامينات' },
      priority: 4,
      speciality: 'GENERAL',
      offers: [
        offer('*ALL', {
          charge: listed(250),
          discountCharge: listed(175),
          ...calendar('LAB'),
          daysAvailable: {
            sun: 'true',
            mon: 'true',
            tue: 'false',
            wed: 'true',
            thu: 'true',
            fri: 'false',
            sat: 'false',
          },
          maxRequestDaysAhead: 10,
        }),
      ],
      content: {
        en: '<p>One blood sample shows whether you lack:</p><ul><li>vitamin D</li><li>vitamin B12</li><li>folic acid</li></ul>',
        ar: '<p>عينة دم واحدة تكشف نقص:</p><ul><li>فيتامين د</li><li>فيتامين ب١٢</li><li>حمض الفوليك</li></ul>',
      },
      details: { pacakgeIndicator: 'ORDERSET', packageClassification: 'PROMO', modeOfServices: ['HC'] },
    },
  },
};

const GROUP_NAMES: Record<string, Text> = {
  CHECKUP: { en: 'Check-ups', ar: 'الفحوصات الدورية' },
  [HOME_PACKAGES]: { en: 'At the clinic or at home', ar: 'في العيادة أو المنزل' },
};

export const PACKAGE_DIRECTIVES: Directive[] = [
  ...Object.entries(PACKAGES).map(([code, concepts]) => ({
    code,
    directiveGroup: 'HEALTHPKG',
    isPackageApplicable: 'Y',
    name: localized(GROUP_NAMES[code]),
    imageUrl: pictureOf(code),
    concepts: Object.entries(concepts).map(([concept, entry]) => healthPackage(concept, entry)),
  })),
  ...Object.entries(SERVICES).map(([code, { name, picture, group, concepts }]) => ({
    code,
    directiveGroup: 'PKGSERV',
    name: localized(name),
    imageUrl: `assets/icon/${picture}`,
    ...(group && { serviceAppointmentBookingGrp: group }),
    concepts: Object.entries(concepts).map(([concept, entry]) => ({
      code: concept,
      directiveCode: code,
      name: localized(entry.name),
      careElementType: entry.type,
      // Blood is taken at home too.
      ...(entry.type === 'LAB' && { packageDtls: { modeOfServices: ['HC'] } }),
      facilities: ['10', '20'].map((facilityId) =>
        offer(facilityId, {
          ...(entry.codes && calendar(entry.codes)),
          ...(entry.specialities && { applicableSpecialities: entry.specialities }),
        }),
      ),
    })),
  })),
];

export const PACKAGE_SPECIALITIES: MasterCodeList = {
  domain: 'PACKAGESPECIALITY',
  codes: [
    speciality('GENERAL', { en: 'General health', ar: 'الصحة العامة' }, 7),
    speciality('HEART', { en: 'Heart and weight', ar: 'القلب والوزن' }, 1),
    speciality('WOMEN', { en: 'Women’s health', ar: 'صحة المرأة' }, 8),
  ],
};

interface Service {
  name: Text;
  /** "CON" is a consultation. */
  type: string;
  /** Whose calendar it is booked in. */
  codes?: string;
  specialities?: string[];
}

interface Package {
  name: Text;
  priority: number;
  speciality: string;
  offers: PackageFacilityOffer[];
  /** Directive and concept of each. */
  services?: string[];
  /** How its consultations are held, where it isn't always at a clinic. */
  consultation?: string;
  content?: Text;
  instruction?: Text;
  filters?: HealthPackage['filters'];
  details?: HealthPackage['packageDtls'];
}

function healthPackage(code: string, entry: Package): HealthPackage {
  return {
    code,
    name: localized(entry.name),
    detail: (['en', 'ar'] as const).map((locale) => ({
      locale,
      imageURL: pictureOf(code),
      ...(entry.content && { packageContent: entry.content[locale] }),
    })),
    ...(entry.instruction && { instructions: localized(entry.instruction, 'instruction') }),
    ...(entry.filters && { filters: entry.filters }),
    packageDtls: {
      isPackageApplicable: 'Y',
      pacakgeIndicator: 'PACKAGE',
      displayPriority: entry.priority,
      packageSpeciality: entry.speciality,
      ...(entry.services && { servicesApplicable: entry.services.map((path) => line(path, entry.consultation)) }),
      ...entry.details,
    },
    facilities: entry.offers,
  };
}

function line(path: string, consultation = 'HOSPITAL'): PackageServiceLine {
  const [directiveCode, conceptCode] = path.split(' ');
  const { name, type } = SERVICES[directiveCode].concepts[conceptCode];
  return {
    directiveCode,
    conceptCode,
    name: localized(name),
    ...(type === 'CON' && { clinicConsultTypecode: consultation, homecareConsultTypecode: 'VIDEO' }),
  };
}

function lab(name: Text): Service {
  return { name, type: 'LAB', codes: 'LAB' };
}

function offer(facilityId: string, controls: PackageControls): PackageFacilityOffer {
  return { facilityId, expires: OPEN, controls };
}

function calendar(codes: string): PackageControls {
  return { packageCalendarResourceCode: codes, packageCalendarResourceClass: 'EQP', packageCalendarClinic: 'CL1' };
}

function speciality(code: string, name: Text, icon: number) {
  return {
    code,
    value: localized(name),
    packageImageIndex: `./assets/icon/speciality/${icon}.svg`,
    wellnessCardImage: pictureOf(code),
    promoPackageImage: pictureOf(`${code}-PROMO`),
  };
}

function pictureOf(name: string): string {
  return `/static/packages/${name}.svg`;
}
