import type { WorkflowTask } from '../consultations/data/consult-task-api.service';
import { cancellationOf, generateClinicalParams, requestParams, threadStateOf } from './thread-state';

const turn = (by: 'H' | 'P', number: number, currentStatus: string): WorkflowTask => ({
  taskCode: `T${number}`,
  taskSeqNo: number,
  taskdetailacsnno: 100 + number,
  currentStatus,
  statusOnCompletion: 'COMP#CLSD',
  assignmentType: by,
  assignedTeamId: by === 'H' ? 'U1' : 'D1',
  noteCode: 'NOTE',
  noteContent: { topics: [] },
});

const thread = (...tasks: WorkflowTask[]) =>
  threadStateOf({
    eventInfo: { eventAccnNo: 7, eventDtlAccnNo: 8, patientId: 'U1', events: [{ conceptCode: 'PATDOCCHAT' }] },
    patientInfo: { patientId: 'U1', gender: 'F' },
    taskGroup: { tasks },
  });

describe('a conversation', () => {
  it.each([
    ['without turns', [], '', undefined, false, 'request'],
    ['that waits for the doctor', [turn('P', 1, 'PEND')], '', 1, false, 'request'],
    ['that the doctor has answered', [turn('P', 1, 'COMP'), turn('H', 2, 'PEND')], '1', 2, true, undefined],
    ['with a reply', [turn('P', 1, 'CLSD'), turn('H', 2, 'COMP'), turn('P', 3, 'PEND')], '1,2', 3, false, 2],
    ['that is done', [turn('H', 1, 'COMP'), turn('P', 2, 'COMP')], '1,2', undefined, false, undefined],
    ['whose turn has another status', [turn('P', 1, 'COM')], '', 1, false, 'request'],
  ])('%s', (_, tasks, answered, awaited, isOwnTurn, changeable) => {
    const { isTaskComplete, onGoing, sendMessagebtn, isRequestOpen, ownLast } = thread(...tasks);
    expect(isTaskComplete.map(({ taskSeqNo }) => taskSeqNo).join()).toBe(answered);
    expect(onGoing?.taskSeqNo).toBe(awaited);
    expect(sendMessagebtn).toBe(isOwnTurn);
    expect(isRequestOpen ? 'request' : ownLast?.taskSeqNo).toBe(changeable);
  });

  it('names the turn that is answered or changed, never the one that is awaited', () => {
    const [, reply, awaited] = [turn('P', 1, 'COMP'), turn('H', 2, 'CLSD'), turn('P', 3, 'PEND')];
    const state = thread(turn('P', 1, 'COMP'), reply, awaited);
    expect(generateClinicalParams(state, reply, 5)).toMatchObject({
      taskId: 5,
      patient: { patientId: 'U1', patientInfo: { sex: 'F' } },
      eventDtls: { eventascnno: 7, taskSeqNo: 2, taskdetailacsnno: 102, currentStatus: 'CLSD', newStatus: 'CLSD' },
    });
    expect(generateClinicalParams(state, turn('H', 4, 'PEND'), 5).eventDtls).toMatchObject({ newStatus: 'COMP' });
    expect(requestParams(state, 'E1')).toMatchObject({ eventAccnNo: 7, encounterId: 'E1', conceptCode: 'PATDOCCHAT' });
    expect(cancellationOf(state, reply)).toMatchObject({ eventId: 7, conceptCode: 'T2', patientId: 'U1' });
    expect(cancellationOf(state)).toMatchObject({ eventId: 7, conceptCode: 'PATDOCCHAT', patientId: 'U1' });
  });
});
