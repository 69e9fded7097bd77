import type { HomeVisitDetails } from '../../../src/app/core/flows/appointment.types.ts';
import { FRIDAY, addDays, daysFromNow, weekday } from '../../clock.ts';
import type { Text } from '../../text.ts';
import { createAccounts, type Patient } from '../accounts.ts';
import type { StoredAppointment } from '../appointments.ts';
import { zoneOf } from '../facilities.ts';
import { INSURERS } from '../insurers.ts';
import { withVat } from '../prices.ts';
import { HOME_CARE_FACILITY, atClinic, groupName, homeCareGroup, type HomeCareGroupCode } from './groups.ts';
import { findOffering, offeringFor } from './offerings.ts';

/** The demo family's home. */
export const HOME_DOOR: Text = { en: 'Villa 12', ar: 'فيلا ١٢' };
export const HOME_STREET: Text = {
  en: 'Palm Gate Road, Al Nakheel, Riyadh',
  ar: 'طريق بوابة النخيل، النخيل، الرياض',
};
/** In one line, as the app books a visit. */
export const HOME: Text = {
  en: `${HOME_DOOR.en} ${HOME_STREET.en}`,
  ar: `${HOME_DOOR.ar} ${HOME_STREET.ar}`,
};
const THERAPIST: Text = { en: 'Layla Al-Otaibi', ar: 'ليلى العتيبي' };

/** What a visit at home was booked with; its texts are the app's own, as it sends them. */
export function visitDetails(group: HomeCareGroupCode, codes: string[], patient: Patient): HomeVisitDetails {
  const { clinicCode, clinicLocation, clinicAddress, resourceType } = atClinic(group, 'en');
  const [lat, lng] = (clinicLocation ?? '').split(',');
  const billing = patient.policy && patient.policy !== 'CASH' ? insured(patient.policy.payerGroupCode) : CASH;
  const services = codes.flatMap((code) => {
    const offering = findOffering(code);
    if (!offering) return [];
    return { ...offeringFor(group, offering, 'en'), serviceCost: priceOf(code), selected: true };
  });
  return {
    apptType: { name: 'Home care visit', value: 'HC' },
    billingCategory: billing,
    billingGroup: billing,
    location: { lat: 24.7136, lng: 46.6753, address: HOME.en },
    serviceLocation: { lat, lng, address: clinicAddress },
    clinicLocation,
    serviceDetails: services,
    amount: services.reduce((sum, { serviceCost }) => sum + serviceCost, 0),
    ishcInsurance: billing !== CASH,
    hcInsuranceFinDtls: null,
    serviceGroup: {
      name: groupName(group).en,
      value: group,
      groupCode: group,
      serviceLogo: homeCareGroup(group, 'en').serviceLogo,
    },
    serviceType: { name: 'Home Care', value: 'HOMCARE' },
    practId: clinicCode,
    practName: 'Home visits',
    resourceType,
  };
}

/** With VAT. */
export function priceOf(code: string): number {
  return withVat(findOffering(code)?.price ?? 0);
}

/** An order that the care team has prepared. The app reads `status`, so it is English in every language. */
export interface PreparedOrder {
  uhid: string;
  group: HomeCareGroupCode;
  status: 'Approved' | 'Partially approved' | 'Rejected' | 'Under approval' | 'Payment pending';
  /** "covered": the insurer pays all of it. */
  services: { code: string; insurer?: 'approved' | 'covered' | 'rejected' }[];
}

export const PREPARED_ORDERS: PreparedOrder[] = [
  {
    uhid: 'PG-204817',
    group: 'LABHOME',
    status: 'Partially approved',
    services: [
      { code: 'CBC', insurer: 'approved' },
      { code: 'VITD', insurer: 'rejected' },
      { code: 'LIPID', insurer: 'rejected' },
    ],
  },
  { uhid: 'PG-204817', group: 'NURSE', status: 'Approved', services: [{ code: 'STITCH', insurer: 'covered' }] },
  { uhid: 'PG-219644', group: 'PHYSIO', status: 'Approved', services: [{ code: 'BACK6', insurer: 'approved' }] },
  { uhid: 'PG-118203', group: 'LABHOME', status: 'Payment pending', services: [{ code: 'THYROID' }] },
  { uhid: 'PG-219644', group: 'NURSE', status: 'Under approval', services: [{ code: 'IVF' }] },
  { uhid: 'PG-204818', group: 'NURSE', status: 'Rejected', services: [{ code: 'PRESS', insurer: 'rejected' }] },
];

/** A nurse's visit, and a series of therapy of which two visits are still to be booked. All come after the others. */
export function createHomeVisits(): StoredAppointment[] {
  const [demo] = createAccounts();
  const [nora, , , modhi] = demo?.patients ?? [];
  if (!demo || !nora || !modhi) return [];

  const one = (
    number: number,
    patient: Patient,
    group: HomeCareGroupCode,
    code: string,
    days: number,
    time: string,
  ) => {
    const { clinicCode = '' } = atClinic(group, 'en');
    const details = visitDetails(group, [code], patient);
    const [startTime = '', endTime = ''] = time.split('-');
    return {
      appointmentId: `A${number}`,
      personId: demo.personId,
      patient,
      appointmentType: 'HC' as const,
      appointmentDateTime: `${workingDay(days)} ${startTime}`,
      endTime,
      facilityId: HOME_CARE_FACILITY,
      clinicCode,
      resourceId: clinicCode,
      status: 'BOOKED' as const,
      checkedIn: false,
      forceBookingSlotYN: 'N' as const,
      paid: { amount: String(details.amount), transactionId: `T${number}` },
      homeVisit: { details, reference: `A${number}`, address: HOME },
    };
  };
  const therapy = [0, 1, 2, 3].map((week) => {
    const visit = one(1042 + week, modhi, 'PHYSIO', 'BACK6', 9 + 7 * week, '17:00-18:00');
    return {
      ...visit,
      homeVisit: {
        ...visit.homeVisit,
        nurse: THERAPIST,
        series: { groupId: 'SR1042', duration: 6, frequency: 'once a week' },
      },
    };
  });
  return [one(1041, nora, 'NURSE', 'IVF', 8, '10:00-11:00'), ...therapy];
}

/** The teams rest on Fridays. */
function workingDay(days: number): string {
  const date = daysFromNow(zoneOf(HOME_CARE_FACILITY), days);
  return weekday(date) === FRIDAY ? addDays(date, 1) : date;
}

const CASH = { name: 'Cash', value: 'CASH' };

function insured(payerGroupCode: string) {
  const insurer = INSURERS.find(({ code }) => code === payerGroupCode);
  return { name: insurer?.name.en, value: insurer?.billingGroupId };
}
