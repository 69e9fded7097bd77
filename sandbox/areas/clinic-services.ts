import { notFound, type SandboxApi } from '../api.ts';
import { daysFromNow, wallTime } from '../clock.ts';
import { clinicDirectives } from '../data/clinic-services.ts';
import { zoneOf } from '../data/facilities.ts';
import { doctorTexts } from '../data/practitioners.ts';
import { RESTRICTED_STATUS_CODES } from '../data/recommended.ts';
import { SERVICE_DOCTORS } from '../data/service-doctors.ts';
import { requirePatient } from '../rules/accounts.ts';
import { filedAt, findBooked } from '../rules/bookings.ts';
import { requireUnspent, spend } from '../rules/discounts.ts';
import { emergencyRecord, emergencyRows, emergencyVisits, registerEmergency } from '../rules/emergency-visits.ts';
import { ownPatients } from '../rules/history.ts';
import { insurance, insurerOf, lastDay } from '../rules/policies.ts';
import {
  bookRecommended,
  careElements,
  findUnbilled,
  readServices,
  unbilledVisits,
} from '../rules/recommended-services.ts';

/** Services without a doctor's visit: those that a doctor has recommended, those on offer, and the emergency room. */
export function clinicServices(api: SandboxApi): void {
  api.platform('/content/getAdditionalService', ({ language }) => clinicDirectives(language));

  api.records('/schedules/getAllUnbilledEncounters', (call) => {
    const { state, body, language } = call;
    return {
      encounters: unbilledVisits(state, ownPatients(call, body.patientIds)).map(({ encounter }) => {
        const { encounterId, patient, facilityId, doctor, at } = encounter;
        const policy = insurance(patient);
        const billingGroup = policy ? insurerOf(policy).billingGroupId : 'CASH';
        return {
          encounterId,
          patientId: patient.uhid,
          facilityId,
          episodeType: 'O',
          visitDate: at,
          practitionerId: doctor,
          practitionerName: doctorTexts(doctor)?.name[language],
          clinicCode: 'CL1',
          clinicName: doctorTexts(doctor)?.title[language],
          patientName: patient.name[language],
          billingGroup,
          billingGroupId: billingGroup,
        };
      }),
      restrictApprovalCode: [],
      restrictApprovalStatusCode: RESTRICTED_STATUS_CODES,
    };
  });

  api.records('/masters/getUnbilledServices', (call) => {
    requirePatient(call, call.body.patientId);
    const visit = findUnbilled(call.state, call.account, call.body.encounterId);
    return visit ? readServices(visit, call) : [];
  });

  api.records('/masters/listAllHomeCareServices', (call) =>
    careElements(String(call.body.careService ?? ''), String(call.body.conceptCodes ?? ''), call),
  );

  // To an insurer that wants to be asked first, the policy ended yesterday.
  api.records('/schedules/checkInsuranceEligibiliyForService', (call) => {
    const patient = requirePatient(call, call.body.patientId);
    const policy = insurance(patient);
    const hasEnded = !policy || policy.needsValidation;
    return {
      insuranceEligibility: hasEnded ? 'N' : 'Y',
      payerGroupCode: policy?.payerGroupCode,
      policyNo: policy?.policyno,
      insValidTo: hasEnded ? daysFromNow(zoneOf(patient.facilityid), -1) : lastDay(policy, patient.facilityid),
    };
  });

  // Says only that it is done.
  api.platform('/appointments/confirmSelfserviceAppointment', ({ state, account, body }) => {
    bookRecommended(state, account, body);
    return {};
  });

  api.records('/masters/getApptAdditionalDtls', ({ state, account, body, language }) => {
    const appointment = findBooked(state, account, body.apptNo);
    const { services, patient, appointmentId, appointmentDateTime } = appointment;
    if (!services) throw notFound({ en: 'Order', ar: 'الطلب' });
    const orderDetails = services.servicesToOrder.flatMap(({ directiveCode, concepts = [] }) =>
      concepts.map(({ desc, serviceCost }) => ({ category: directiveCode, service: desc, amount: serviceCost })),
    );
    return [
      {
        appointmentno: appointmentId,
        appointmenttype: 'N',
        appointmentdatetime: `${appointmentDateTime.replaceAll('-', '/')}:00`,
        encounter_id: services.encounterId,
        facility_id: appointment.facilityId,
        person_id: patient.personid,
        person_name: patient.name[language],
        practitioner_id: services.doctor,
        practitioner_name: doctorTexts(services.doctor ?? '')?.name[language],
        uhid: patient.uhid,
        apptDtls: { apptHistory: [], assignedResources: [], orderDetails },
      },
    ];
  });

  api.records('/schedules/getPractNextAvailTmBasedOnClinic', ({ body }) => {
    const onDuty = Object.entries(SERVICE_DOCTORS)
      .filter(([, { speciality, at }]) => speciality === 'EMRS' && at.includes(body.facilityId))
      .map(([practId, { speciality }]) => ({ practId, specialityCode: speciality }));
    return onDuty.length ? { ERC: onDuty } : {};
  });

  api.records('/schedules/getActiveVisitsForPatient', (call) => {
    const patient = filedAt(call.body.facilityId, requirePatient(call, call.body.patientId), call.account);
    const visits = emergencyVisits(call.state).filter(
      ({ patient: other, dateTime, facilityId }) =>
        other.uhid === patient.uhid && dateTime.slice(0, 10) === wallTime(zoneOf(facilityId)).slice(0, 10),
    );
    return {
      visits: visits.map((visit) => ({ ...emergencyRecord(visit), specialityCode: 'EMRS' })),
    };
  });

  api.records('/schedules/getVisitsBySpeciality', (call) => {
    const { state, body, language } = call;
    return body.specialityCode === 'EMRS' ? emergencyRows(state, ownPatients(call, body.patientsIds), language) : [];
  });

  api.platform('/appointments/confirmErVisit', ({ state, account, body }) => {
    requireUnspent(state, account, body);
    const visit = registerEmergency(state, account, body);
    spend(state, account, body);
    return emergencyRecord(visit);
  });
}
