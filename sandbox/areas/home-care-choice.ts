import { notFound, whole, type SandboxApi } from '../api.ts';
import { wallTime } from '../clock.ts';
import { zoneOf } from '../data/facilities.ts';
import { requestApproval } from '../rules/home-care-tasks.ts';
import { insurance } from '../rules/policies.ts';
import { findPatient } from '../state.ts';

/** What stands between a home-care service and its order: a visit that is booked already, and what the insurer says. */
export function homeCareChoice(api: SandboxApi): void {
  api.platform('/appointments/getExistingHCAppt', ({ state, body, account }) => {
    const patient = findPatient(account, body.patientId);
    if (!patient) throw notFound({ en: 'Patient', ar: 'المريض' });
    const hasExistingHCAppt = state.appointments.some(
      (visit) =>
        visit.status === 'BOOKED' &&
        visit.clinicCode === body.clinicCode &&
        visit.patient.personid === patient.personid &&
        visit.appointmentDateTime >= wallTime(zoneOf(visit.facilityId)),
    );
    return { hasExistingHCAppt };
  });

  // An answer that is no success and still has its reason: the father's policy covers no care at home.
  api.platform('/catalogs/getRulesBasedOnCareService', ({ body, account, language }) => {
    const isCovered = findPatient(account, body.patientUhid)?.relationshiptype !== 'FAT';
    return whole(isCovered ? { status: 'SUCCESS' } : { status: 'FAILURE', errorMsg: NOT_COVERED[language] });
  });

  // The request names nobody, so the policy tells for whom it is.
  api.platform('/appointments/insuranceApprovalForPatientApptBooking', ({ state, body, account }) => {
    const { policyNumber } = body.homeCareApptDtl.hcInsuranceFinDtls ?? {};
    const patient = account.patients.find((one) => policyNumber && insurance(one)?.policyno === policyNumber);
    if (!patient) throw notFound({ en: 'Policy', ar: 'الوثيقة' });
    requestApproval(state, patient, body.homeCareApptDtl, body.insApprovalCode);
    return {};
  });
}

const NOT_COVERED = {
  en: 'This policy does not cover care at home.',
  ar: 'لا تغطي هذه الوثيقة الرعاية المنزلية.',
};
