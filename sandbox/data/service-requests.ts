import { MINUTE, daysFromNow } from '../clock.ts';
import type { Account, Patient } from './accounts.ts';
import { FACILITIES, zoneOf } from './facilities.ts';
import { doctorTexts } from './practitioners.ts';
import type { Text } from '../text.ts';

/** What somebody has asked the provider for: a package or a call, an appointment, help on the spot, an answer. */
export interface ServiceRequest {
  requestId: string;
  personId: string;
  type: 'SERVICE' | 'APPT' | 'SOS' | 'ENQ';
  /** Milliseconds. */
  at: number;
  patient?: Patient;
  /** The app's record. Those of the demo have some texts in both languages. */
  body: { [field: string]: unknown };
}

const DAY = 24 * 60 * MINUTE;

/** One of each type; the first two belong to the same hours. */
export function demoRequests({ personId, name, mobile, emailId: email, patients }: Account): ServiceRequest[] {
  const [patient] = patients;
  const clinic = textOf(FACILITIES[0]?.facilityName);
  const doctor = doctorTexts('D1');
  const sender = { personName: name, mobile, email };
  const forHer = { ...sender, patientName: name, patientId: patient?.uhid, facilityName: clinic };
  const made = (requestId: string, type: ServiceRequest['type'], minutes: number, body: ServiceRequest['body']) => ({
    requestId,
    personId,
    type,
    at: Date.now() - minutes * MINUTE,
    patient,
    body,
  });
  const vitamins: Text = { en: 'Vitamin test', ar: 'فحص الفيتامينات' };
  return [
    made('R4001', 'ENQ', 100, {
      ...sender,
      enquiry: {
        en: 'My mother uses a wheelchair. Is there parking near the entrance at Palm Gate?',
        ar: 'والدتي تستخدم كرسيًا متحركًا. هل توجد مواقف قريبة من المدخل في بوابة النخيل؟',
      } satisfies Text,
    }),
    made('R4002', 'SERVICE', 110, {
      ...forHer,
      directiveName: vitamins,
      description: vitamins,
      preferredDate: daysFromNow(zoneOf('10'), 6),
    }),
    made('R4003', 'APPT', (9 * DAY) / MINUTE, {
      ...forHer,
      practitionerName: doctor?.name,
      specialityName: doctor?.title,
      preferredAppointmentDate: daysFromNow(zoneOf('10'), -4),
    }),
    made('R4004', 'SOS', (70 * DAY) / MINUTE, {
      ...sender,
      location: 'https://maps.example/?q=24.7136,46.6753',
    }),
  ];
}

function textOf(names: { locale?: string; name?: string }[] = []): Text {
  const nameIn = (language: string) => names.find(({ locale }) => locale === language)?.name ?? '';
  return { en: nameIn('en'), ar: nameIn('ar') };
}
