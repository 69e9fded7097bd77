import type { PrescriptionLine } from '../../src/app/records/data/records.types.ts';
import { Refusal, type SandboxApi, type SandboxCall, type SignedInCall } from '../api.ts';
import { addDays } from '../clock.ts';
import type { Patient } from '../data/accounts.ts';
import type { StoredOrder } from '../data/history/types.ts';
import { doctorTexts } from '../data/practitioners.ts';
import { escape, webPage } from '../page.ts';
import { dayIn, paper, table } from '../paper.ts';
import { encountersOf, historyOf, notYours, ownPatients, type Encounter } from '../rules/history.ts';
import { languageOf, type Language } from '../text.ts';

interface FoundOrder {
  order: StoredOrder;
  encounter: Encounter;
}

/** What doctors have prescribed, and the pharmacy that takes the orders. */
export function prescriptions(api: SandboxApi): void {
  api.records('/visits/prescriptions', (call) => {
    const { patientId, visitId, limit } = call.body;
    const found = ordersOf(call, ownPatients(call, patientId)).filter(
      ({ encounter }) => !visitId || encounter.encounterId === visitId,
    );
    return { prescriptions: found.slice(0, limit || undefined).flatMap((one) => lines(one, call)) };
  });

  api.records('/outpatients/generatePrescriptionHtml', (call) => {
    const found = ownOrder(call, ownPatients(call, call.body.patientId), call.body.orderId);
    if (found.order.noPrint)
      throw new Refusal(422, 'NO_PRINT', { en: 'This order is not printed.', ar: 'هذه الوصفة لا تُطبع.' });
    return prescriptionHtml(found, call.language);
  });

  api.besidePlatform('/voran/pharmacy/getPharmacyUrl', (call) => {
    const { order } = ownOrder(call, call.account.patients, call.body.orderId);
    return `${call.origin}/static/pharmacy/order?number=${order.id}&lan=${call.language}`;
  });

  api.get('/static/pharmacy/order', ({ query, reply }) => {
    const language = languageOf(query['lan']);
    const [title, text] = PHARMACY[language];
    reply.type('text/html; charset=utf-8');
    const number = escape(query['number'] ?? '');
    return webPage(language, title, `<main><h1>${title}</h1><p>${text}</p><p><strong>${number}</strong></p></main>`);
  });
}

const PHARMACY: Record<Language, [title: string, text: string]> = {
  en: ['Voran pharmacy', 'Your order is ready to be confirmed. We deliver within two hours.'],
  ar: ['صيدلية فوران', 'طلبك جاهز للتأكيد، ونوصله خلال ساعتين.'],
};

function ordersOf({ state }: SandboxCall, patients: Patient[]): FoundOrder[] {
  return encountersOf(state, patients).flatMap((encounter) =>
    (historyOf(encounter.patient).orders ?? [])
      .filter((order) => order.encounterId === encounter.encounterId)
      .map((order) => ({ order, encounter })),
  );
}

function ownOrder(call: SignedInCall, patients: Patient[], id: unknown): FoundOrder {
  const found = ordersOf(call, patients).find(({ order }) => order.id === id);
  if (!found) throw notYours();
  return found;
}

function lines({ order, encounter }: FoundOrder, { language, origin }: SandboxCall): PrescriptionLine[] {
  const { id, encounterId, medicines, pharmacy, noPrint } = order;
  const { facilityId, patient, doctor, at } = encounter;
  const erxInfo = pharmacy && {
    canPlaceOrder: pharmacy === 'open',
    isOrderPlaced: pharmacy === 'ordered',
    ...(pharmacy === 'ordered' && { linkGenerated: `${origin}/static/pharmacy/order?number=${id}&lan=${language}` }),
  };
  return medicines.map((medicine) => ({
    orderId: id,
    encounterId,
    facilityId,
    patientId: patient.uhid,
    genericText: medicine.generic?.[language],
    drugText: medicine.brand,
    dosage: medicine.dose,
    dosageUomDesc: medicine.unit[language],
    frequencyText: medicine.often[language],
    routeText: medicine.route[language],
    drugRemarks: medicine.remarks?.[language],
    startDateTime: at,
    endDateTime: endOf(medicine.days, at),
    discontinuedDateTime: endOf(medicine.stoppedAfter, at),
    prescriberId: doctor,
    prescribedByName: doctorTexts(doctor)?.name[language],
    prescriptionConfig: { print: !noPrint },
    erxInfo,
  }));
}

const endOf = (days: number | undefined, at: string) => (days ? `${addDays(at.slice(0, 10), days)} 00:00` : undefined);

const WORDS = {
  en: { title: 'Prescription', medicine: 'Medicine', dose: 'Dose' },
  ar: { title: 'وصفة طبية', medicine: 'الدواء', dose: 'الجرعة' },
};

function prescriptionHtml({ order, encounter }: FoundOrder, language: Language): string {
  const { title, medicine, dose } = WORDS[language];
  const rows = order.medicines.map(({ generic, brand, dose: amount, unit, often }) => [
    generic ? `${generic[language]} (${brand})` : brand,
    `${amount} ${unit[language]}, ${often[language]}`,
  ]);
  const { patient, at } = encounter;
  const facts = [patient.name[language], patient.uhid, dayIn(language, at)];
  return paper(language, `${title} ${order.id}`, facts, table([medicine, dose], rows));
}
