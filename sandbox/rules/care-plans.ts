import type {
  CarePlan,
  CarePlanCalendarEntry,
  CarePlanEvent,
  CarePlanTask,
} from '../../src/app/care-plans/data/care-plan.types.ts';
import type { TaskUpdate } from '../../src/app/care-plans/data/task-status.ts';
import type { FormSection, FormTopic, NoteContent } from '../../src/app/forms/model/form.types.ts';
import type { PatientTask } from '../../src/app/records/data/records.types.ts';
import { Refusal, notFound, type SignedInCall } from '../api.ts';
import { daysFromNow, wallTime } from '../clock.ts';
import type { Patient } from '../data/accounts.ts';
import { CARE_PLANS, type PlannedTask, type StoredPlan } from '../data/care-plans.ts';
import { zoneOf } from '../data/facilities.ts';
import { fileAddress } from '../files.ts';
import { writePdf } from '../pdf.ts';
import { findPatient, statePart, type SandboxState } from '../state.ts';
import type { Language } from '../text.ts';
import { addReading, notYours } from './history.ts';

/** A task on one day. */
interface CareTask {
  plan: StoredPlan;
  planned: PlannedTask;
  /** Shared by the same task on all its days. */
  number: number;
  /** Its own. */
  detail: number;
  at: string;
  status: 'PEND' | 'COMP';
  /** With its zone. */
  statusAt?: string;
  /** What was filled in: of the demo's own days the answers, else the whole form. */
  answers?: Record<string, unknown>;
  note?: NoteContent;
  /** Made of a repeatable one; nobody has asked for it. */
  isExtra?: true;
}

const COMPLETION = 'COMP#REVD';
const CLOCK = zoneOf('10');
const DAY = 86_400_000;

const instant = (daysFromNow = 0) => new Date(Date.now() + daysFromNow * DAY).toISOString();

const tasks = statePart<CareTask[]>(() =>
  CARE_PLANS.flatMap((plan) =>
    plan.tasks.flatMap((planned, index) =>
      planned.days.map((day, position) => {
        const at = `${daysFromNow(CLOCK, day)} ${planned.time}`;
        const isDone = day < 0 || (day === 0 && !!planned.isDone);
        const [number, detail] = [plan.number * 10 + index, plan.number * 1000 + index * 50 + position];
        return {
          plan,
          planned,
          number,
          detail,
          at,
          status: isDone ? 'COMP' : 'PEND',
          ...(isDone && { statusAt: instant(day), answers: planned.recorded?.[position] }),
        };
      }),
    ),
  ),
);

/** An extra task counts once it is recorded: opening its form asks for nothing. */
const listed = (state: SandboxState) => tasks(state).filter(({ isExtra, status }) => !isExtra || status === 'COMP');

export function plansOf({ account }: SignedInCall): StoredPlan[] {
  return CARE_PLANS.filter(({ uhid }) => findPatient(account, uhid));
}

export function planRecord({ number, uhid, name, from, to, isPast }: StoredPlan, language: Language): CarePlan {
  return {
    event_accn_no: number,
    event_dtl_accn_no: 1,
    patient_id: uhid,
    chart_name: name[language],
    start_date_time: `${daysFromNow(CLOCK, from)} 00:00`,
    end_date_time: to === undefined ? '' : `${daysFromNow(CLOCK, to)} 23:59`,
    evnt_status: isPast ? 'COMP' : 'INPG',
  };
}

const isDue = ({ at, status }: CareTask) => status === 'PEND' && at.slice(0, 10) <= daysFromNow(CLOCK, 0);

/** Plans with something to do today or before. */
export function duePlans(call: SignedInCall): CarePlan[] {
  return plansOf(call).flatMap((plan) => {
    const due = listed(call.state).filter((task) => task.plan === plan && isAsked(task) && isDue(task));
    if (!due.length) return [];
    return { ...planRecord(plan, call.language), todoTasks: due.map((task) => taskRecord(task, call, false)) };
  });
}

export function ownPlan(call: SignedInCall, number: unknown): StoredPlan {
  const plan = plansOf(call).find((one) => String(one.number) === String(number));
  if (!plan) throw notYours();
  return plan;
}

const isAsked = ({ planned }: CareTask) => !planned.shows;

/** Bounds are instants, or texts of the clinic's clock as plans have them. Without one the period is open. */
export interface Period {
  startDate?: string | null;
  endDate?: string | null;
}

const onClock = (bound: string) => (bound.includes('T') ? wallTime(CLOCK, Date.parse(bound)) : bound);

const isWithin = ({ at }: CareTask, { startDate, endDate }: Period) =>
  (!startDate || at >= onClock(startDate)) && (!endDate || at <= onClock(endDate));

export function tasksOf(call: SignedInCall, plan: StoredPlan, period: Period): CarePlanTask[] {
  return listed(call.state)
    .filter((task) => task.plan === plan && isWithin(task, period))
    .map((task) => taskRecord(task, call));
}

export function calendarOf(call: SignedInCall, plan: StoredPlan, period: Period): CarePlanCalendarEntry[] {
  return listed(call.state)
    .filter((task) => task.plan === plan && isAsked(task) && isWithin(task, period))
    .map((task) => ({
      task_ascn_no: String(task.number),
      task_dtl_ascn_no: task.detail,
      task_desc: task.planned.title[call.language],
      task_date_time: task.at,
      task_status_code: task.status,
      task_status_on_completion: COMPLETION,
      status_date_time: task.statusAt,
    }))
    .sort((a, b) => a.task_date_time.localeCompare(b.task_date_time));
}

/** In the order in which they are due. Without a period: what is still to be done. */
export function patientTasks(
  call: SignedInCall,
  patients: Patient[],
  { from, to, limit }: { from?: string | null; to?: string | null; limit?: number | false },
): PatientTask[] {
  const uhids = patients.map(({ uhid }) => uhid);
  return listed(call.state)
    .filter((task) => uhids.includes(task.plan.uhid) && isAsked(task) && !task.plan.isPast)
    .filter(({ at, status }) => (from && to ? at >= onClock(from) && at < onClock(to) : status === 'PEND'))
    .sort((a, b) => a.at.localeCompare(b.at))
    .slice(0, limit || undefined)
    .map((task) => ({
      taskId: task.number,
      taskDetails: { task_code: `T${task.number}`, task_desc: task.planned.title[call.language] },
      dueByDttm: task.at,
      v_group_desc: task.planned.group[call.language],
      v_event_ascn_no: String(task.plan.number),
      taskdetailacsnno: String(task.detail),
      statusOnCompletion: COMPLETION,
      currentStatus: task.status,
      statusDttm: task.statusAt,
    }));
}

export function eventRecord(plan: StoredPlan, { account }: SignedInCall): CarePlanEvent {
  return {
    entity_id: 'ELVORAN',
    facility_id: findPatient(account, plan.uhid)?.facilityid,
    patient_id: plan.uhid,
    vx_encounter_seq: 3,
    directive_code: 'CP',
    concept_code: `P${plan.number}`,
    event_accn_no: plan.number,
    event_dtl_accn_no: 1,
  };
}

export function taskRecord(task: CareTask, call: SignedInCall, isWhole = true): CarePlanTask {
  const { planned, number, detail, status, answers = {}, note } = task;
  const named = { task_ascn_no: String(number), task_dtl_ascn_no: detail, task_desc: planned.title[call.language] };
  if (!isWhole) return named;
  const form = note ?? (planned.form && { topics: filledIn(planned.form(call.language), answers) });
  return {
    ...named,
    task_accn_no: detail + 500_000,
    task_seq_no: 1,
    current_status_code: status,
    task_status_on_completion: COMPLETION,
    ...(form && { notecode: `N${number}`, clinical_note_content: form }),
    ...(planned.isRepeatable && { allowcreatemultipleinstance: 'Y', freq_task_uid: `F${number}` }),
    ...shownBy(planned),
    ...helpFor(task, call),
  };
}

function filledIn(topics: FormTopic[], answers: Record<string, unknown>): FormTopic[] {
  const fill = (section: FormSection) => ({
    ...section,
    selected: answers[section.domainCode ?? ''] ?? section.selected,
  });
  return topics.map((topic) => ({ ...topic, sections: topic.sections?.map(fill) }));
}

function shownBy({ shows }: PlannedTask): Partial<CarePlanTask> {
  if (!shows) return { dataview: 'TD' };
  if (shows === 'prescriptions') return { dataview: 'RF' };
  const codes = 'readings' in shows ? shows.readings : ['LAB'];
  const flow_sheet_dtls = codes.map((event_code, index) => ({
    seq_no: index + 1,
    component_type: 'readings' in shows ? 'V' : 'F',
    event_code,
    event_desc: event_code,
    ...(index === 0 && { controls: { rangeType: 'PERD', periodValue: 3, periodIndicator: 'M' } }),
  }));
  return { dataview: 'FS', flowsheet: { flow_sheet_dtls } };
}

function helpFor({ planned, number }: CareTask, { origin, language }: SignedInCall): Partial<CarePlanTask> {
  const { guidelines, reason, video, sheet, picture } = planned.help ?? {};
  return {
    taskguidelines: guidelines?.[language],
    taskrational: reason?.[language],
    ...(video && { taskinstructionsvideo: `${origin}/watch?v=${video}&t=5` }),
    ...(sheet && { taskinstructionspdf: `/files/tasks/${number}/${encodeURIComponent(sheet[0][language])}.pdf` }),
    ...(picture && { taskinstructionsimage: [{ imageUrl: `${origin}/static/pictures/fingertip.svg` }] }),
  };
}

/** Where the instruction sheet of a task can be read. */
export function sheetAddress(call: SignedInCall, path: string): string {
  const number = Number(path.split('/')[3]);
  const task = tasks(call.state).find((one) => one.number === number && plansOf(call).includes(one.plan));
  const [title, ...lines] = task?.planned.help?.sheet ?? [];
  if (!title) throw notYours();
  const content = () => writePdf({ title: title.en, patient: '', lines });
  return fileAddress(call, path, { name: `${title[call.language]}.pdf`, mediaType: 'application/pdf', content });
}

/** One more task of a kind that can be recorded again and again, due now. */
export function addTask(call: SignedInCall, plan: StoredPlan, uid: unknown): CareTask {
  const first = tasks(call.state).find((task) => task.plan === plan && `F${task.number}` === uid);
  if (!first?.planned.isRepeatable) throw notFound({ en: 'Task', ar: 'المهمة' });
  const planned = { ...first.planned, isRepeatable: undefined };
  const task: CareTask = {
    ...first,
    planned,
    detail: call.state.nextNumber(),
    at: wallTime(CLOCK),
    status: 'PEND',
    isExtra: true,
  };
  tasks(call.state).push(task);
  return task;
}

/** What is recorded once more while it is due is what was asked for. */
function replaceDue(all: CareTask[], extra: CareTask): void {
  const due = all.findIndex((task) => task.number === extra.number && !task.isExtra && isDue(task));
  if (due < 0) return;
  extra.at = all[due].at;
  all.splice(due, 1);
}

/** False: it is no task of a care plan. */
export function completeTask(call: SignedInCall, update: TaskUpdate): boolean {
  const { state, account } = call;
  const task = tasks(state).find(({ detail }) => detail + 500_000 === Number(update.taskId));
  if (!task) return false;
  const patient = findPatient(account, task.plan.uhid);
  if (!patient || update.patientId !== patient.uhid) throw notYours();
  if (task.status !== update.currentStatus || String(task.detail) !== String(update.taskdtlascnno)) {
    throw new Refusal(409, 'CHANGED', { en: 'This task has been recorded already.', ar: 'سُجلت هذه المهمة من قبل.' });
  }
  if (update.newStatus !== 'COMP') throw new Refusal(422, 'STATUS', { en: 'Unknown status.', ar: 'حالة غير معروفة.' });
  Object.assign(task, { status: 'COMP', statusAt: instant(), note: update.linkedNoteContent ?? undefined });
  if (task.isExtra) replaceDue(tasks(state), task);
  for (const [code, value] of measuredIn(task.note)) addReading(state, patient, code, wallTime(CLOCK), value);
  return true;
}

function measuredIn(note: NoteContent | undefined): [code: string, value: number][] {
  return (note?.topics ?? [])
    .flatMap(({ sections }) => sections ?? [])
    .filter(({ type, selected }) => type === 'numericDecimal' && Number(selected))
    .map(({ domainCode = '', selected }) => [domainCode, Number(selected)]);
}
