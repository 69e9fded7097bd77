import type { StoredReport } from './types';

export function report(
  id: string,
  encounterId: string,
  hoursLater: number,
  format: StoredReport['format'],
  kind: StoredReport['kind'],
  en: string,
  ar: string,
  body: StoredReport['body'],
): StoredReport {
  return { id, encounterId, hoursLater, format, kind, title: { en, ar }, body };
}
