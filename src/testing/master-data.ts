import type { Facility, FacilityServices, Practitioner, Speciality } from '../app/core/master/master.types';

export function speciality(specialityId: string, en: string, ar?: string): Speciality {
  return { specialityId, specialityName: [{ locale: 'en', name: en }, ...(ar ? [{ locale: 'ar', name: ar }] : [])] };
}

export function practitioner(resourceId: string, specialityId: string, consultType = 'HOSP'): Practitioner {
  return {
    resourceId,
    personId: `person-${resourceId}`,
    resourceName: [{ locale: 'en', name: `Dr ${resourceId}` }],
    specialityId,
    schedulerControls: { consultType },
  };
}

/** Two clinics near each other in Riyadh, a hidden one without a place, and a doctor who works at the first two. */
export function sampleFacilities(): Facility[] {
  const rules = { helplineNumber: '800', helplineWhatsapp: '801', offsetTimeForDirectBooking: 2 };
  return [
    {
      facilityId: '10',
      facilityName: [
        { locale: 'en', name: 'Olaya' },
        { locale: 'ar', name: 'العليا' },
      ],
      facilityAddress: [{ locale: 'en', text: 'King Fahd Road' }],
      facilityGeoLocation: '24.70,46.68',
      facilityControls: {
        schedulingRules: {
          ...rules,
          defaultTimezone: 'Asia/Riyadh',
          others: { showQueueNo: 'Y' },
          checkInPolicy: { restrictions: { geolocation: { unit: 'm', distance: 1000 } } },
        },
      },
    },
    {
      facilityId: '20',
      facilityName: [{ locale: 'en', name: 'Malqa' }],
      facilityAddress: [{ locale: 'en', text: 'Anas Street' }],
      facilityGeoLocation: '24.80,46.62',
    },
    {
      facilityId: '30',
      facilityName: [{ locale: 'en', name: 'Annex' }],
      facilityControls: { schedulingRules: { ziVidSettings: { hideFacilityForNormalVisit: true } } },
    },
  ];
}

export function sampleServices(): FacilityServices[] {
  return [
    {
      facilityId: '30',
      practitioners: [practitioner('Reem', 'DERM', 'VIDEO')],
      specialities: [speciality('DERM', 'Dermatology'), speciality('ECSP', 'Express')],
    },
    {
      facilityId: '20',
      practitioners: [practitioner('Omar', 'CARD')],
      specialities: [speciality('CARD', 'Cardiology', 'أمراض القلب'), speciality('ENT', 'Ear, nose and throat')],
    },
    {
      facilityId: '10',
      practitioners: [practitioner('Omar', 'CARD'), practitioner('Sara', 'EMRS', 'HOSPVIDEO')],
      specialities: [speciality('CARD', 'Cardiology', 'أمراض القلب'), speciality('EMRS', 'Emergency')],
    },
    { facilityId: '40', specialities: [speciality('CARD', 'Cardiology')] },
  ];
}
