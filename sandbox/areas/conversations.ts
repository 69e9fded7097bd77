import { whole, type SandboxApi, type SandboxCall } from '../api.ts';
import { daysFromNow } from '../clock.ts';
import type { StoredAppointment } from '../data/appointments.ts';
import { zoneOf } from '../data/facilities.ts';
import { doctorTexts, findPractitioner } from '../data/practitioners.ts';
import { requirePatient } from '../rules/accounts.ts';
import { answerWaiting, cancelMessage, threadOf, updateTask } from '../rules/conversations.ts';

/** For how long a doctor can be asked about a visit. */
const RECENT_DAYS = 62;

/** Past visits, and the messages about them between patients and doctors. */
export function conversations(api: SandboxApi): void {
  api.records('/visits/getVisitsForPatients', (call) => {
    const wanted: string[] = call.body.patientIds ?? [];
    for (const uhid of wanted) requirePatient(call, uhid);
    return call.state.appointments
      .filter(
        ({ personId, patient, status, appointmentDateTime, facilityId }) =>
          personId === call.account.personId &&
          wanted.includes(patient.uhid) &&
          status === 'COMPLETED' &&
          appointmentDateTime >= daysFromNow(zoneOf(facilityId), -RECENT_DAYS),
      )
      .map((appointment) => visitOf(appointment, call));
  });

  api.platform('/persons/getTaskInfo', (call) => whole(threadOf(call, call.body.taskId)));

  api.platform('/activity/updateTaskStatus', (call) => {
    updateTask(call, call.body.taskUpdates?.[0] ?? {});
    return whole({ status: 'SUCCESS' });
  });

  api.platform('/events/cancelEvent', (call) => {
    cancelMessage(call, call.body.eventId, call.body.conceptCode);
    return whole({ status: 'SUCCESS' });
  });

  api.post('/sandbox/doctor-answers', ({ state, language }) => {
    answerWaiting(state, language);
    return {};
  });
}

function visitOf(appointment: StoredAppointment, { state, language }: SandboxCall) {
  const { resourceId, facilityId, patient, appointmentType, appointmentDateTime, encounterId } = appointment;
  const doctor = findPractitioner(resourceId, facilityId);
  const isFirst = !state.appointments.some(
    (other) =>
      other.resourceId === resourceId &&
      other.patient.uhid === patient.uhid &&
      other.status === 'COMPLETED' &&
      other.appointmentDateTime < appointmentDateTime,
  );
  return {
    practitionerId: `${resourceId}#${doctorTexts(resourceId)?.name[language]}`,
    specialtyCode: `${doctor?.specialityId}#${doctorTexts(resourceId)?.title[language]}`,
    admissionType: appointmentType === 'VIDEO' ? 'From OPD' : isFirst ? 'New' : 'Followup',
    patientName: patient.name[language],
    patientId: patient.uhid,
    patientClass: 'OP',
    admnDate: appointmentDateTime,
    facilityId,
    encounterId,
  };
}
