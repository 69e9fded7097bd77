const FACILITY_IDS = ['facilityId', 'facilityid', 'facility_id'];
const PATIENT_IDS = ['patientId', 'patient_id', 'patientUhid', 'uhid'];
const IDS = new Set([...FACILITY_IDS, ...PATIENT_IDS]);

/** Some servers send the ids of clinics and patients as numbers. The app knows only texts, so that ids of all servers match. */
export function textIds(reply: unknown): void {
  if (typeof reply !== 'object' || reply === null) return;
  const record = reply as Record<string, unknown>;
  for (const key in record) {
    const value = record[key];
    if (typeof value === 'number') {
      if (IDS.has(key)) record[key] = String(value);
    } else textIds(value);
  }
}
