import { whole, type SandboxApi } from '../api.ts';
import {
  addTask,
  calendarOf,
  duePlans,
  eventRecord,
  ownPlan,
  patientTasks,
  planRecord,
  plansOf,
  sheetAddress,
  taskRecord,
  tasksOf,
} from '../rules/care-plans.ts';
import { ownPatients } from '../rules/history.ts';

/** What patients do at home, on which day. `conversations.ts` takes the updates of all tasks. */
export function carePlans(api: SandboxApi): void {
  api.platform('/careEvents/getAllCarePlansForPerson', (call) =>
    plansOf(call).map((plan) => planRecord(plan, call.language)),
  );
  api.platform('/careEvents/getDueCareplansForPerson', duePlans);

  api.platform('/careEvents/getWorkflowEventInfo', (call) => {
    const plan = ownPlan(call, call.body.eventAccnNo);
    return [{ event_info: [eventRecord(plan, call)], task_info: tasksOf(call, plan, call.body) }];
  });

  api.platform('/careEvents/getActiveCarePlanCalenderForPatient', (call) => {
    ownPatients(call, call.body.patientId);
    return calendarOf(call, ownPlan(call, call.body.eventAccnNo), call.body);
  });

  api.platform('/careEvents/createPatientEventTasks', (call) => {
    const { eventascnno, freqtaskuid, patientId } = call.body.eventDtls ?? {};
    ownPatients(call, patientId);
    return [{ taskInfo: [taskRecord(addTask(call, ownPlan(call, eventascnno), freqtaskuid), call)] }];
  });

  api.platform('/activity/getPatientTasks', (call) =>
    patientTasks(call, ownPatients(call, call.body.patientIds), call.body),
  );

  api.platform('/activity/resolveFileUrl', (call) => {
    const paths: string[] = call.body.paths ?? [];
    return whole(paths.map((path) => sheetAddress(call, path)));
  });
}
