import type { FacilityServices, Practitioner, Speciality } from '../../src/app/core/master/master.types.ts';
import { localized, type Text } from '../text.ts';

const SPECIALITIES: Record<string, Speciality> = {
  FAM: speciality('FAM', { en: 'Family medicine', ar: 'طب الأسرة' }, '7', 1),
  PAED: speciality('PAED', { en: 'Paediatrics', ar: 'طب الأطفال' }, '6', 2),
  DERM: speciality('DERM', { en: 'Dermatology', ar: 'الأمراض الجلدية' }, '2', 3),
  CARD: speciality('CARD', { en: 'Cardiology', ar: 'أمراض القلب' }, '1'),
  EYE: speciality('EYE', { en: 'Eye care', ar: 'طب العيون' }, '4'),
};

/** What a doctor may be booked for and how it is paid. */
const CONTROLS = {
  consultType: 'HOSPVIDEO',
  directBooking: 'true',
  payableOnline: 'true',
  payableOnlineForVidConsultation: 'Y',
  optionalPay: 'Y',
  optionalPayForVideo: 'Y',
  payableOnVisit: 'true',
  payableVisitForVidConsultation: 'Y',
  charge: '100',
  videoConsultCharge: '80',
  daysAvailable: { sun: 'true', mon: 'true', tue: 'true', wed: 'true', thu: 'true', fri: 'false', sat: 'false' },
};

interface Doctor {
  name: Text;
  /** Shown under the name. */
  title: Text;
  speciality: string;
  woman: boolean;
  /** Facility ids. */
  at: string[];
  controls?: Practitioner['schedulerControls'];
  /** Percentage that the platform takes off this doctor's charges. */
  discount?: string;
}

const DOCTORS: Record<string, Doctor> = {
  D1: {
    name: { en: 'Dr. Reem Al-Zahrani', ar: 'د. ريم الزهراني' },
    title: { en: 'Family physician', ar: 'طبيبة أسرة' },
    speciality: 'FAM',
    woman: true,
    at: ['10', '20', '30'],
  },
  D2: {
    name: { en: 'Dr. Khalid Al-Dosari', ar: 'د. خالد الدوسري' },
    title: { en: 'Senior family physician', ar: 'استشاري طب أسرة' },
    speciality: 'FAM',
    woman: false,
    at: ['10'],
    controls: { consultType: 'HOSP', directBooking: 'false', charge: '240' },
  },
  D3: {
    name: { en: 'Dr. Omar Al-Subaie', ar: 'د. عمر السبيعي' },
    title: { en: 'Dermatologist', ar: 'طبيب جلدية' },
    speciality: 'DERM',
    woman: false,
    at: ['10'],
    controls: { consultType: 'VIDEO' },
  },
  D4: {
    name: { en: 'Dr. Salma Al-Ghamdi', ar: 'د. سلمى الغامدي' },
    title: { en: 'Cardiologist', ar: 'طبيبة قلب' },
    speciality: 'CARD',
    woman: true,
    at: ['20', '40'],
    controls: { consultType: 'HOSP' },
    discount: '10',
  },
  D5: {
    name: { en: 'Dr. Faisal Al-Mutlaq', ar: 'د. فيصل المطلق' },
    title: { en: 'Family physician', ar: 'طبيب أسرة' },
    speciality: 'FAM',
    woman: false,
    at: ['10'],
    controls: {
      charge: '240',
      discountCharge: '180',
      locationCharges: [{ charges: '240', discountCharge: '180' }],
      videoConsultCharge: '150',
    },
  },
  D6: {
    name: { en: 'Dr. Huda Al-Qahtani', ar: 'د. هدى القحطاني' },
    title: { en: 'Paediatrician', ar: 'طبيبة أطفال' },
    speciality: 'PAED',
    woman: true,
    at: ['10', '20'],
    controls: { charge: '150', videoConsultCharge: '120' },
  },
};

/** Listed although nobody practises them there. */
const WITHOUT_DOCTORS: Record<string, string[]> = { '10': ['EYE'] };

export const FACILITY_SERVICES: FacilityServices[] = ['10', '20', '30', '40'].map((facilityId) => {
  const here = Object.entries(DOCTORS).filter(([, doctor]) => doctor.at.includes(facilityId));
  const specialities = new Set([
    ...here.map(([, doctor]) => doctor.speciality),
    ...(WITHOUT_DOCTORS[facilityId] ?? []),
  ]);
  return {
    facilityId,
    practitioners: here.map(([resourceId, doctor], index) => practitioner(resourceId, doctor, facilityId, index + 1)),
    specialities: [...specialities].flatMap((id) => SPECIALITIES[id] ?? []),
  };
});

export const PRACTITIONER_PROFILES = Object.entries(DOCTORS).map(([resourceId, doctor]) => ({
  personId: personOf(resourceId),
  profile: (['en', 'ar'] as const).map((locale) => ({
    locale,
    sections: [
      {
        sectionType: 'text',
        title: { en: 'About', ar: 'نبذة' }[locale],
        content: {
          en: `<p>${doctor.name.en} takes time to listen, explains each step in plain words and follows up by message after the visit.</p>`,
          ar: `<p>يصغي ${doctor.name.ar} إلى المريض ويشرح كل خطوة بكلمات واضحة، مع متابعة بالرسائل بعد الزيارة.</p>`,
        }[locale],
      },
      {
        sectionType: 'detailedlist',
        title: { en: 'Languages', ar: 'اللغات' }[locale],
        content: [
          { title: { en: 'Arabic', ar: 'العربية' }[locale], description: { en: 'Native', ar: 'اللغة الأم' }[locale] },
          { title: { en: 'English', ar: 'الإنجليزية' }[locale], description: { en: 'Fluent', ar: 'بطلاقة' }[locale] },
        ],
      },
    ],
  })),
}));

/** The doctor as listed at a facility, or at any when none is given. */
export function findPractitioner(resourceId: string, facilityId?: string): Practitioner | undefined {
  return FACILITY_SERVICES.filter((entry) => !facilityId || entry.facilityId === facilityId)
    .flatMap((entry) => entry.practitioners ?? [])
    .find((candidate) => candidate.resourceId === resourceId);
}

export function discountOf(resourceId: string): string | undefined {
  return DOCTORS[resourceId]?.discount;
}

export function doctorTexts(resourceId: string): { name: Text; title: Text } | undefined {
  return DOCTORS[resourceId];
}

function practitioner(resourceId: string, doctor: Doctor, facilityId: string, rank: number): Practitioner {
  return {
    resourceId,
    personId: personOf(resourceId),
    facilityId,
    resourceName: localized(doctor.name),
    resourceAvatarURL: `./assets/icon/avatar/${doctor.woman ? 'doctor-woman' : 'doctor-man'}.svg`,
    specialityId: doctor.speciality,
    specialityDesc: doctor.title.en,
    additionalInfo: { info: localized(doctor.title) },
    rank,
    schedulerControls: { ...CONTROLS, ...doctor.controls },
  };
}

function speciality(specialityId: string, name: Text, icon: string, order?: number): Speciality {
  return {
    specialityId,
    specialityName: localized(name),
    icon,
    specility_controls: order === undefined ? {} : { specialityOrderBy: order },
  };
}

function personOf(resourceId: string): string {
  return `P-${resourceId}`;
}
