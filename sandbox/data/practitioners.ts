import type { FacilityServices, Practitioner, Speciality } from '../../src/app/core/master/master.types.ts';
import { localized, type Text } from '../text.ts';
import { DOCTORS, WEEKDAYS, worksOn, type Doctor } from './doctors.ts';
import { listed } from './prices.ts';
import { SERVICE_DOCTORS, type ServiceDoctor } from './service-doctors.ts';

export const SPECIALITIES: Record<string, Speciality> = {
  FAM: speciality('FAM', { en: 'Family medicine', ar: 'طب الأسرة' }, '7', 1),
  PAED: speciality('PAED', { en: 'Paediatrics', ar: 'طب الأطفال' }, '6', 2),
  DERM: speciality('DERM', { en: 'Dermatology', ar: 'الأمراض الجلدية' }, '2', 3),
  CARD: speciality('CARD', { en: 'Cardiology', ar: 'أمراض القلب' }, '1'),
  EYE: speciality('EYE', { en: 'Eye care', ar: 'طب العيون' }, '4'),
  DENT: speciality('DENT', { en: 'Dentistry', ar: 'طب الأسنان' }, '5'),
  ORTH: speciality('ORTH', { en: 'Orthopaedics', ar: 'طب العظام' }, '9'),
  GYN: speciality('GYN', { en: 'Women’s health', ar: 'صحة المرأة' }, '8'),
  ENT: speciality('ENT', { en: 'Ear, nose and throat', ar: 'الأنف والأذن والحنجرة' }, '3'),
  NUTR: speciality('NUTR', { en: 'Nutrition', ar: 'التغذية' }, '20'),
};

export const SPECIALITY_IDS = Object.keys(SPECIALITIES);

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
  charge: listed(100),
  videoConsultCharge: listed(80),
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
    practitioners: [
      ...here.map(([resourceId, doctor], index) => practitioner(resourceId, doctor, facilityId, index + 1)),
      ...Object.entries(SERVICE_DOCTORS)
        .filter(([, doctor]) => doctor.at.includes(facilityId))
        .map(([resourceId, doctor]) => servicePractitioner(resourceId, doctor, facilityId)),
    ],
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
        content: `<p>${doctor.name[locale]} ${doctor.about[locale]}</p>`,
      },
      {
        sectionType: 'detailedlist',
        title: { en: 'Languages', ar: 'اللغات' }[locale],
        content: [
          { title: { en: 'Arabic', ar: 'العربية' }[locale], description: { en: 'Fluent', ar: 'بطلاقة' }[locale] },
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
  return resourceId in DOCTORS ? DOCTORS[resourceId] : SERVICE_DOCTORS[resourceId];
}

/** Without a `consultType`, which a chooser asks for. */
function servicePractitioner(resourceId: string, doctor: ServiceDoctor, facilityId: string): Practitioner {
  return {
    ...identity(resourceId, doctor, facilityId),
    schedulerControls: {
      payableOnline: 'true',
      payableOnVisit: 'true',
      optionalPay: doctor.optionalPay ?? 'Y',
      charge: listed(doctor.charge),
    },
  };
}

function practitioner(resourceId: string, doctor: Doctor, facilityId: string, rank: number): Practitioner {
  return {
    ...identity(resourceId, doctor, facilityId),
    rank,
    schedulerControls: {
      ...CONTROLS,
      daysAvailable: Object.fromEntries(WEEKDAYS.map((day) => [day, String(worksOn(doctor, day, facilityId))])),
      ...doctor.controls,
    },
  };
}

function identity(resourceId: string, doctor: Doctor | ServiceDoctor, facilityId: string) {
  return {
    resourceId,
    personId: personOf(resourceId),
    facilityId,
    resourceName: localized(doctor.name),
    resourceAvatarURL: `/static/portraits/${resourceId}.svg`,
    specialityId: doctor.speciality,
    specialityDesc: doctor.title.en,
    additionalInfo: { info: localized(doctor.title) },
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
  return `PR-${resourceId}`;
}
