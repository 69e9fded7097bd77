const FACILITY_IDS = ['facilityId', 'facilityid', 'facility_id'];
const PATIENT_IDS = ['patientId', 'patient_id', 'patientUhid', 'uhid'];
const PERSON_IDS = ['personId', 'personid'];
const CALENDAR_IDS = ['clinicCode', 'resourceId'];
const APPOINTMENT_IDS = ['appointmentId', 'apptRef', 'apptRefNo', 'apptRefNumber'];
const IDS = new Set([...FACILITY_IDS, ...PATIENT_IDS, ...PERSON_IDS, ...CALENDAR_IDS, ...APPOINTMENT_IDS]);

/**
 * Some servers send ids as numbers. The app knows only texts, so that those of all servers match: by them it also sees
 * whether a step whose answer was lost has happened.
 */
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
