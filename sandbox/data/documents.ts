import { readFileSync } from 'node:fs';

import type { DocumentHeader, DocumentSource } from '../../src/app/records/data/records.types.ts';
import { daysFromNow } from '../clock.ts';
import type { StoredFile } from '../files.ts';
import { writePdf } from '../pdf.ts';
import type { Text } from '../text.ts';
import { zoneOf } from './facilities.ts';

export interface StoredDocument {
  docId: string;
  docType?: string;
  uhid: string;
  source: DocumentSource;
  file: StoredFile;
  apptRefno?: string;
  facilityId?: string;
  practAccess?: string;
  header: Omit<DocumentHeader, 'note'> & { note?: string | Text };
}

const NORA = 'PG-118203';
const PATIENT = 'Nora Al-Harbi, PG-118203';

/** "DD-MMM-YYYY", with English names. */
function day(daysAgo: number): string {
  const [, number, month, year] = new Date(daysFromNow(zoneOf('10'), -daysAgo)).toUTCString().split(' ');
  return `${number}-${month}-${year}`;
}

const pdf = (name: string, title: string, ...lines: string[]): StoredFile => ({
  name,
  mediaType: 'application/pdf',
  content: () => writePdf({ title, patient: PATIENT, lines }),
});
const sample = (name: string, mediaType: string): StoredFile => ({
  name,
  mediaType,
  content: () => readFileSync(new URL(`files/${name}`, import.meta.url)),
});

/** What Nora has uploaded, and what a doctor has sent her. */
export function createDocuments(): StoredDocument[] {
  const own = (
    docId: string,
    file: StoredFile,
    header: StoredDocument['header'],
    practAccess = 'N',
  ): StoredDocument => ({
    docId,
    uhid: NORA,
    source: 'PAT',
    file,
    practAccess,
    header,
  });
  return [
    own(
      'D401',
      pdf('allergy-card.pdf', 'Allergy card', 'Penicillin: rash and swelling.', 'Peanuts: carry an injector.'),
      {
        note: { en: 'Allergy card', ar: 'بطاقة الحساسية' },
        category: 'OTH',
        reportDate: day(21),
        mimeType: 'application/pdf',
        // She hasn't seen this doctor for years.
        accessRights: { practitioners: [{ id: 'D13', pId: 'PR-D13' }] },
      },
      'Y',
    ),
    own('D402', sample('rash.jpg', 'image/jpeg'), {
      note: { en: 'Rash on my arm', ar: 'طفح على ذراعي' },
      category: 'CLN',
      reportDate: day(8),
      mimeType: 'image/jpeg',
    }),
    own('D403', sample('breathing.gif', 'image/gif'), {
      note: { en: 'Breathing exercise', ar: 'تمرين التنفس' },
      category: 'OTH',
      reportDate: day(95),
      mimeType: 'image/gif',
    }),
    own(
      'D404',
      {
        name: 'peak-flow.txt',
        mediaType: 'text/plain; charset=utf-8',
        content: () => 'Peak flow, litres a minute\nMorning 410, 415, 405\nEvening 430, 425, 440\n',
      },
      {
        note: { en: 'Peak flow diary', ar: 'يوميات قياس التنفس' },
        category: 'LAB',
        reportDate: day(33),
        mimeType: 'text/plain',
      },
    ),
    own('D405', pdf('old-letter.pdf', 'Letter from my school doctor', 'No sport during the pollen season.'), {
      note: { en: 'Letter from my school doctor', ar: 'خطاب طبيب المدرسة' },
      category: 'OTH',
    }),
    own('D406', pdf('prescription.pdf', 'Prescription from another clinic', 'Cetrivor 10 mg, once a day.'), {
      note: { en: 'Prescription from another clinic', ar: 'وصفة من عيادة أخرى' },
      category: 'PRE',
      reportDate: day(52),
      mimeType: 'application/pdf',
    }),
    {
      docId: 'D407',
      uhid: NORA,
      source: 'MED',
      file: pdf(
        'inhaler.pdf',
        'How to use your inhaler',
        '1. Shake it.',
        '2. Breathe out.',
        '3. Press and breathe in slowly.',
      ),
      header: {
        eventDesc: 'How to use your inhaler',
        note: { en: 'How to use your inhaler', ar: 'كيف تستخدمين البخاخ' },
        category: 'CLN',
        mimeType: 'application/pdf',
        reportDateTime: `${daysFromNow(zoneOf('10'), -25)} 13:20`,
      },
    },
  ];
}
