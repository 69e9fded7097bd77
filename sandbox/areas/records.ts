import type { ClinicalEntry, FlowsheetEntry } from '../../src/app/records/data/records.types.ts';
import { Refusal, whole, type SandboxApi, type SandboxCall, type SignedInCall } from '../api.ts';
import { daysFromNow, wallTime } from '../clock.ts';
import type { Patient } from '../data/accounts.ts';
import { zoneOf } from '../data/facilities.ts';
import type { Finding } from '../data/history/types.ts';
import { doctorTexts } from '../data/practitioners.ts';
import { findFile } from '../files.ts';
import {
  encounterRecord,
  encountersOf,
  historyOf,
  notYours,
  ownPatients,
  readingsOf,
  type Encounter,
} from '../rules/history.ts';
import { contentOf, earlierOf, listToken, reportRecord, reportsOf, type FoundReport } from '../rules/reports.ts';
import { transcript } from '../rules/transcript.ts';
import { languageOf } from '../text.ts';
import { recordsToken } from '../wire.ts';

/** What the hospitals know of a patient: visits, findings, readings and reports. */
export function records(api: SandboxApi): void {
  api.records('/visits/list', (call) => {
    const visits = encountersOf(call.state, ownPatients(call, call.body.patientId));
    return { visits: visits.slice(0, call.body.limit || undefined).map((visit) => encounterRecord(visit, call)) };
  });

  api.records('/visits/visitInfo', (call) => {
    const encounter = ownEncounter(call, call.body.patientId, call.body.visitId);
    const { clinicalHistory } = call.body.options ?? {};
    const info = {
      visit: encounterRecord(encounter, call),
      ...(clinicalHistory && { clinicalHistory: findings([encounter.patient], call) }),
    };
    // One hospital leaves the envelope out.
    return encounter.facilityId === '10' ? whole(info) : info;
  });

  api.records('/visits/clinicalHistory', (call) => findings(ownPatients(call, call.body.patientId), call));

  api.records('/visits/observations', (call) => ({
    Observations: ownPatients(call, call.body.patientId)
      .flatMap((patient) => entries(patient, call))
      .filter(({ eventClass }) => eventClass === 'VIT'),
  }));

  // Results and readings by their codes.
  api.records('/visits/getReportsForPatient', (call) => {
    const { patientId, filters, startDttm, endDttm } = call.body;
    const wanted: string[] | undefined = filters?.elements?.map(({ eventCode }: { eventCode: string }) => eventCode);
    return ownPatients(call, patientId)
      .flatMap((patient) => entries(patient, call))
      .filter(({ eventCode }) => !wanted || wanted.includes(eventCode))
      .filter(({ reportDateTime = '' }) => isWithin(reportDateTime, startDttm, endDttm));
  });

  // For one code all of each earlier result, for a list of codes their numbers alone.
  api.records('/visits/getReportComponentHistory', (call) => {
    const { patientId, eventCode } = call.body;
    const found = reportsOf(call.state, ownPatients(call, patientId));
    if (Array.isArray(eventCode)) return found.flatMap((one) => numbersOf(one, eventCode));
    return found.flatMap((one) => resultsOf(one, eventCode, call));
  });

  api.records('/visits/reports', (call) => {
    const { patientId, visitId, reportId, facilityId, limit } = call.body;
    const reports = reportsOf(call.state, ownPatients(call, patientId)).filter(
      ({ report, encounter }) =>
        (!visitId || encounter.encounterId === visitId) &&
        (!reportId || report.id === reportId) &&
        (!facilityId || encounter.facilityId === String(facilityId)),
    );
    return {
      reports: reports.slice(0, limit || undefined).map((one) => reportRecord(one, call)),
      accessToken: listToken(call.account),
      patient: { queryForHistory: 'Y' },
    };
  });

  api.records('/visits/reportsWithDateTimeInterval', (call) => {
    const { patientId, filters, startDttm, endDttm } = call.body;
    const kinds: string[] | undefined = filters?.elements?.map(({ eventCode }: { eventCode: string }) => eventCode);
    const reports = reportsOf(call.state, ownPatients(call, patientId)).filter(
      ({ report, at }) => (!kinds || kinds.includes(report.kind)) && isWithin(at, startDttm, endDttm),
    );
    return { accessToken: listToken(call.account), reports: reports.map((one) => reportRecord(one, call)) };
  });

  // Addresses with "download" want the token of the list, the others that of the records server.
  for (const [folder, tokenOf] of [['download', listToken] as const, ['content', recordsToken] as const]) {
    api.get(`/r/reports/${folder}/:report`, ({ state, params, query, headers, reply }) => {
      const token = /^bearer (.+)$/i.exec(String(headers['authorization']))?.[1];
      const account = state.accounts.find((one) => tokenOf(one) === token);
      if (!account)
        throw new Refusal(401, 'UNAUTHORIZED', { en: 'Please sign in again.', ar: 'يرجى تسجيل الدخول مرة أخرى.' });
      const found = reportsOf(state, account.patients).find(({ report }) => report.id === params['report']);
      if (!found) throw notYours();
      reply.type('text/plain; charset=utf-8').header('cache-control', 'no-store');
      return contentOf(found, languageOf(query['lan']));
    });
  }

  // Whoever has the address may read the file.
  api.get('/static/files/:secret/:name', ({ state, reply }) => {
    const file = findFile(state, reply.request.url.split('?')[0] ?? '');
    if (!file) return reply.code(404).send();
    return reply.type(file.mediaType).header('cache-control', 'no-store').send(file.content());
  });

  api.platform('/persons/getPatientAndPractitionerMessages', (call) => whole(transcript(call)));
}

function ownEncounter(call: SignedInCall, patientId: unknown, encounterId: unknown): Encounter {
  const found = encountersOf(call.state, ownPatients(call, patientId)).find((one) => one.encounterId === encounterId);
  if (!found) throw notYours();
  return found;
}

function findings(patients: Patient[], { language }: SandboxCall) {
  const listed = (list: Finding[] = [], patient: Patient): ClinicalEntry[] =>
    list.map(({ text, by, daysAgo }) => ({
      problemDesc: text[language],
      recordedByName: doctorTexts(by)?.name[language],
      onsetDate: `${daysFromNow(zoneOf(patient.facilityid), -daysAgo)} 00:00`,
    }));
  const all = (kind: 'allergies' | 'diagnoses' | 'procedures') =>
    patients.flatMap((patient) => listed(historyOf(patient)[kind], patient));
  const history = { Allergy: all('allergies'), Diagnosis: all('diagnoses'), Procedure: all('procedures') };
  return Object.fromEntries(Object.entries(history).filter(([, list]) => list.length));
}

const VITAL_SIGNS = { en: 'Vital signs', ar: 'العلامات الحيوية' };

function entries(patient: Patient, { state, language }: SandboxCall): FlowsheetEntry[] {
  return (historyOf(patient).series ?? []).flatMap((series) =>
    readingsOf(state, patient, series).map(({ at, value }) => ({
      eventClass: series.hidden ? 'FLOW' : 'VIT',
      eventClassDesc: VITAL_SIGNS[language],
      eventCode: series.code,
      eventDesc: series.name[language],
      resultNum: value,
      uom: series.unit,
      reportDateTime: at,
      rangeLow: series.low,
      rangeHigh: series.high,
    })),
  );
}

/** The bounds are instants, the time is that of a clinic's clock. */
function isWithin(at: string, start?: string | null, end?: string | null): boolean {
  const onClock = (text: string) => wallTime(zoneOf('10'), Date.parse(text));
  return (!start || at >= onClock(start)) && (!end || at <= onClock(end));
}

function numbersOf({ report, encounter, at }: FoundReport, codes: string[]) {
  return (report.body.results ?? [])
    .filter(({ code, value }) => codes.includes(code) && value !== undefined)
    .flatMap((line) =>
      [{ at, value: line.value }, ...earlierOf(line, encounter.facilityId)].map((one) => ({
        code: line.code,
        'Event Date': one.at,
        Result_num: one.value,
      })),
    );
}

/** What was measured once has no history. */
function resultsOf({ report, encounter, at }: FoundReport, code: string, { language }: SandboxCall) {
  return (report.body.results ?? [])
    .filter((line) => line.code === code && line.value !== undefined && line.history)
    .flatMap((line) => {
      const [, low = -Infinity, high = Infinity] = (/^(-?[\d.]+)-(-?[\d.]+)$/.exec(line.range ?? '') ?? []).map(Number);
      return [{ at, value: line.value ?? 0 }, ...earlierOf(line, encounter.facilityId)].map((one) => ({
        eventGroup: line.code,
        eventDesc: line.name[language],
        resultNum: one.value,
        normalcyInd: one.at === at ? line.mark : one.value < low ? 'L' : one.value > high ? 'H' : 'N',
        range: line.range,
        uom: line.unit,
        reportDateTime: one.at,
      }));
    });
}
