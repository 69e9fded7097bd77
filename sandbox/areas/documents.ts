import type { DocumentUpdate, UploadedDocument } from '../../src/app/records/data/records.types.ts';
import { Refusal, notFound, type SandboxApi, type SignedInCall } from '../api.ts';
import { createDocuments, type StoredDocument } from '../data/documents.ts';
import { fileAddress } from '../files.ts';
import { formParts } from '../multipart.ts';
import { notYours, ownPatients } from '../rules/history.ts';
import { linesOf, reportPdf, reportsOf, type FoundReport } from '../rules/reports.ts';
import { writePdf } from '../pdf.ts';
import { statePart } from '../state.ts';

const documents = statePart<StoredDocument[]>(createDocuments);

/** Documents that families keep with us, and reports as files. */
export function personDocuments(api: SandboxApi): void {
  api.platform('/persons/getreports', (call) => {
    const { patientId, source = 'PAT' } = call.body;
    const uhids = ownPatients(call, patientId).map(({ uhid }) => uhid);
    return documents(call.state)
      .filter((one) => one.source === source && uhids.includes(one.uhid))
      .map((one) => documentRecord(one, call));
  });

  api.platform('/persons/document', (call) => {
    const parts = formParts(call);
    // Fields of a form arrive byte by byte, as the file does.
    const field = (name: string) => Buffer.from(parts[name]?.text ?? '', 'latin1').toString() || undefined;
    const [patient] = ownPatients(call, field('patientId'));
    const bytes = Buffer.from(parts['upload']?.text ?? '', 'latin1');
    if (!patient || !bytes.length)
      throw new Refusal(400, 'NO_FILE', { en: 'The file is missing.', ar: 'الملف غير مرفق.' });
    const docId = `D${call.state.nextNumber()}`;
    documents(call.state).push({
      docId,
      uhid: patient.uhid,
      source: 'PAT',
      file: { name: 'random.pdf', mediaType: parts['upload']?.mediaType ?? 'application/pdf', content: () => bytes },
      apptRefno: field('apptRefno'),
      facilityId: field('facilityId'),
      practAccess: field('practAccess'),
      header: {
        title: field('title'),
        note: field('note'),
        category: field('category'),
        reportDate: field('reportDate'),
        mimeType: 'application/pdf',
        accessRights: JSON.parse(field('accessRights') ?? '{"practitioners":[]}'),
      },
    });
    return { documentId: docId };
  });

  // What an edit doesn't name stays.
  api.platform('/persons/updatereport', (call) => {
    const updates: DocumentUpdate[] = Array.isArray(call.body) ? call.body : [call.body];
    const found = updates.map(({ docId }) => ownDocument(call, docId));
    updates.forEach(({ header, practAccess, docType, apptRefno, facilityId }, index) => {
      const document = found[index];
      if (!document) return;
      const { title, note, category, reportDate, accessRights } = { ...document.header, ...given(header) };
      document.header = { ...document.header, title, note, category, reportDate, accessRights };
      Object.assign(document, given({ practAccess, docType, apptRefno, facilityId }));
    });
    return {};
  });

  api.platform('/persons/removereport', (call) => {
    const list = documents(call.state);
    const document = ownDocument(call, call.body.docId);
    if (document.source !== 'PAT') throw notYours();
    list.splice(list.indexOf(document), 1);
    return {};
  });

  api.platform('/persons/convertToPDF', (call) => {
    const { reportData, uhid, isShare, content } = call.body;
    const [patient] = ownPatients(call, uhid);
    const found = ownReport(call, reportData?.reportId);
    // What is printed must have been on the screen, but for a page or a paper of its own.
    const hasNoContent = ['URLFORMAT', 'PDFFORMAT'].includes(found.report.format);
    if (!patient || (!content && !hasNoContent)) throw notFound({ en: 'Report', ar: 'التقرير' });
    const file = {
      name: `${found.report.title.en}.pdf`,
      mediaType: 'application/pdf',
      content: () => reportPdf(found, patient),
    };
    const downloadLink = fileAddress(call, `${uhid} ${found.report.id} PDF`, file);
    return isShare ? downloadLink : { downloadLink };
  });

  api.platform('/notes/getMultipleReportForPrint', (call) => {
    const {
      reportIds = [],
      patientId,
      visitId,
    } = call.body as { reportIds: string[]; patientId: string; visitId: string };
    const [patient] = ownPatients(call, patientId);
    const found = reportIds.map((id) => ownReport(call, id));
    if (!patient || !found.length) throw notFound({ en: 'Report', ar: 'التقرير' });
    const lines = found.flatMap((one, index) => [
      ...(index ? ['\f'] : []),
      one.report.title.en,
      '',
      ...linesOf(one.report, one.at),
    ]);
    const content = () => writePdf({ title: 'Your visit', patient: `${patient.name.en}, ${patient.uhid}`, lines });
    const file = { name: `${visitId}.pdf`, mediaType: 'application/pdf', content };
    return { downloadLink: fileAddress(call, `${patientId} ${reportIds.join()}`, file) };
  });
}

/** The family decides who sees them, also those that a doctor has sent. */
function ownDocument({ state, account }: SignedInCall, docId: unknown): StoredDocument {
  const document = documents(state).find((one) => one.docId === docId);
  if (!document || !account.patients.some(({ uhid }) => uhid === document.uhid)) throw notYours();
  return document;
}

function ownReport({ state, account }: SignedInCall, id: unknown): FoundReport {
  const found = reportsOf(state, account.patients).find(({ report }) => report.id === id);
  if (!found) throw notYours();
  return found;
}

function documentRecord(document: StoredDocument, call: SignedInCall): UploadedDocument {
  const { docId, docType, uhid, file, apptRefno, facilityId, practAccess, header } = document;
  const { note, ...more } = header;
  return {
    docId,
    docType,
    url: fileAddress(call, docId, file),
    patientId: uhid,
    practAccess,
    apptRefno,
    facilityId,
    header: { ...more, note: typeof note === 'object' ? note[call.language] : note, practAccess },
  };
}

function given<T extends object>(record: T): Partial<T> {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as Partial<T>;
}
