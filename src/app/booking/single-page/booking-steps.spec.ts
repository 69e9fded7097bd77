import { practitioner, sampleServices, speciality } from '../../../testing/master-data';
import type { BookingSelections, BookingSlot } from '../../core/flows/booking-flow.types';
import { type BookingStep, type BookingStepEvent, nextStep, stepBack } from './booking-steps';

const CLINIC = sampleServices()[2];
const OMAR = practitioner('Omar', 'CARD');
const HUDA = practitioner('Huda', 'DERM');
const ENT = speciality('ENT', 'Ear, nose and throat');
const SLOT: BookingSlot = { clinic: 'CL1', facility: '10', date: '2031-04-14', time: '10:30' };
const PATIENT = { uhid: 'U1', personid: 'P1' };

const chosen = (type: 'PRACTITIONER' | 'SPECIALITY', filter: object) =>
  ({ event: 'choose', type, filter }) as BookingStepEvent;

function after(step: BookingStep, event: BookingStepEvent, before: BookingSelections = {}, isMove = false) {
  const selections = { selectedFacility: CLINIC, ...before };
  const { to, choices, flowCompleted } = nextStep(step, event, selections, isMove ? 'RESCHEDULE' : 'BOOK');
  const { selectedPractitioner, selectedSpeciality } = { ...selections, ...choices };
  return { to, selectedPractitioner, selectedSpeciality, choices, flowCompleted };
}

it.each<[string, BookingStep, BookingStepEvent, BookingSelections, object]>([
  ['a clinic', 'FACILITY', { facility: CLINIC }, {}, { to: 'QUICKVIEW' }],
  [
    'a doctor at a glance, whose speciality follows',
    'QUICKVIEW',
    chosen('PRACTITIONER', OMAR),
    { selectedSpeciality: 'ENT' },
    { to: 'SLOT', selectedPractitioner: 'Omar', selectedSpeciality: 'CARD' },
  ],
  [
    'a doctor whose speciality the clinic lacks',
    'QUICKVIEW',
    chosen('PRACTITIONER', HUDA),
    { selectedSpeciality: 'ENT' },
    { to: 'SLOT', selectedPractitioner: 'Huda', selectedSpeciality: null },
  ],
  [
    'all doctors',
    'QUICKVIEW',
    { event: 'move', type: 'PRACTITIONER', filter: 'ALL' },
    { selectedSpeciality: 'ENT' },
    { to: 'PRACTITIONER', selectedSpeciality: null },
  ],
  ['a speciality', 'SPECIALITY', chosen('SPECIALITY', ENT), {}, { to: 'PRACTITIONER', selectedSpeciality: 'ENT' }],
  [
    'a doctor of the speciality, which stays',
    'PRACTITIONER',
    chosen('PRACTITIONER', OMAR),
    { selectedSpeciality: 'ENT' },
    { to: 'SLOT', selectedPractitioner: 'Omar', selectedSpeciality: 'ENT' },
  ],
  ['a time without a patient', 'SLOT', { slot: SLOT }, {}, { to: 'SLOT', choices: undefined }],
  ['a time and a patient', 'SLOT', { slot: SLOT, patient: PATIENT }, {}, { to: 'REVIEW' }],
  ['the booking’s end', 'REVIEW', { event: 'move', state: 'REINIT' }, {}, { to: 'FACILITY', flowCompleted: false }],
  ['what another step reports', 'REVIEW', { facility: CLINIC }, {}, { to: 'REVIEW', choices: undefined }],
])('after %s', (_, step, event, before, expected) => {
  expect(after(step, event, before)).toMatchObject(expected);
});

it('keeps the patient of an appointment that is moved', () => {
  const { to, choices } = after('SLOT', { slot: SLOT }, { selectedPatient: PATIENT }, true);
  expect([to, choices]).toEqual(['REVIEW', { selectedSlot: SLOT }]);
});

it.each([
  ['SLOT', 'BOOK', false, 'PRACTITIONER'],
  ['SLOT', 'RESCHEDULE', false, 'HOME'],
  ['REVIEW', 'BOOK', false, 'SLOT'],
  ['REVIEW', 'BOOK', true, 'HOME'],
] as const)('back from %s in a %s, done: %s', (step, type, isDone, expected) => {
  expect(stepBack(step, type, isDone)).toBe(expected);
});
