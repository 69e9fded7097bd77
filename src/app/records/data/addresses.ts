/** Where the pages of a patient's record lie. All are absolute: Ionic's navigation knows no other. */

export const RECORDS = '/app/healthrecords';

const recordOf = (patientId: string) => `${RECORDS}/records/${encodeURIComponent(patientId)}`;

export const addresses = {
  record: recordOf,
  /** The fragment names the tab, `param` the parameter to open. */
  details: (patientId: string) => `${recordOf(patientId)}/details`,
  /** `data` is the visit's id; the page reads the held visit. */
  visit: (patientId: string, encounterId = '') =>
    `${recordOf(patientId)}/visit-details;data=${encodeURIComponent(encounterId)}`,
  transcript: (patientId: string) => `${recordOf(patientId)}/visit-details/view-chat-transcript`,
  report: (patientId: string) => `${recordOf(patientId)}/report-details`,
  /** A task of the record; `taskId` as `taskRouteId` makes it. */
  task: (patientId: string, taskId: string) => `${recordOf(patientId)}/task-details/${taskId}`,
};

/**
 * With what a chosen patient's overview takes the place of the page on which they were chosen. It is seen from its top,
 * where it says whose it is, even if it lies beneath already and was left in its midst.
 */
export const IN_PLACE = { replaceUrl: true, animated: false, info: { fromTop: true } } as const;

/** The patient whose record is open at an address, if one is. */
export function openRecordIn(address: string): string | undefined {
  const id = /^\/app\/healthrecords\/records\/([^/?#;]+)/.exec(address)?.[1];
  return id && decodeURIComponent(id);
}
