import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer } from '../../../testing/server';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { SessionStore } from '../../core/session/session.store';
import type { ClinicalForm, FilledForm, FormSection, LinkedFilledForm } from '../model/form.types';
import { CareEvents, compareNoteContent } from './care-events';

const ENCOUNTER = { facilityid: '10', patientId: 'U1', patientName: 'Nora', encSeq: 7 };
const DIRECTIVES = [{ directiveCode: 'PRES', directiveControls: { isPrescription: 'Y' } }];

const linked = (id: string, more: Partial<LinkedFilledForm> = {}): LinkedFilledForm =>
  ({ directiveCode: 'PRES', form: { id, noteContent: { topics: [{ id }] } }, outcome: [], ...more }) as never;

/** A consultation note with one linked field. */
function note(field: Partial<FormSection>, filled: Partial<FilledForm> = {}) {
  const section = { type: 'directiveLinkedField', domainControls: { directives: DIRECTIVES }, ...field };
  const form: ClinicalForm = {
    id: 'NOTE',
    label: 'Note',
    careElementType: 'SMRTCNSLT',
    noteContent: { topics: [{ sections: [section] }] },
  };
  return { section, form, filled: { type: 'submit', outcome: [], data: [form], ...filled } as unknown as FilledForm };
}

function events({ form, filled }: ReturnType<typeof note>) {
  const { event, linkedDirectives } = TestBed.inject(CareEvents).getParamsForCreateEvent(filled, [form], ENCOUNTER);
  return { directive: event.eventInfo.directives[0], event, linked: linkedDirectives };
}

describe('What the care team is told', () => {
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideMemoryStore(), provideServer()] });
    const person = { personId: 'P1', personDetails: { personId: 'P1', personName: 'Dr. Reem' } };
    vi.spyOn(TestBed.inject(SessionStore), 'getPersonInfo').mockReturnValue(person);
  });

  it.each<[string, Partial<FormSection>, string[]]>([
    ['forms made for this note', { _filledConcepts: [linked('A'), linked('B')] }, ['A', 'B']],
    [
      'of copies only those taken over',
      { _filledConcepts: [linked('A', { _copied: true }), linked('B', { _copied: true, copiedToForm: true })] },
      ['B'],
    ],
    ['none of a directive that the field lacks', { _filledConcepts: [linked('A', { directiveCode: 'LAB' })] }, []],
    ['none where a copy could not be filled', { _filledConcepts: [null as never, linked('B')] }, ['B']],
  ])('has an event for %s', (_, field, ids) => {
    const { linked: told } = events(note(field));
    expect(told.map(({ eventInfo }) => eventInfo.directives[0].conceptCode)).toEqual(ids);
    for (const { eventInfo } of told) expect(eventInfo.directives[0].isPrescription).toBe('Y');
  });

  it.each([
    ['unchanged', { topics: [{ id: 'A' }] }, 0],
    ['changed', { topics: [{ id: 'B' }] }, 1],
  ])('counts a form with a history that is %s', (_, _prefillingForm, count) => {
    const domainControls = { directives: DIRECTIVES, updateHistoryAvailable: true };
    const field = { _isSingleInstance: true, domainControls, _prefillingForm, _filledConcepts: [linked('A')] };
    expect(events(note(field)).linked).toHaveLength(count);
  });

  it('leaves out what only the device remembers, and keeps the record whole for another try', () => {
    const given = note({
      _history: [1],
      _isVital: true,
      _vitalsData: [{ history: [1] }],
      _filledConcepts: [linked('A')],
    });
    const first = events(given);
    const sent = first.directive.clinicalNote!.topics![0].sections![0];
    expect(sent).toEqual({
      type: 'directiveLinkedField',
      domainControls: { directives: DIRECTIVES },
      _isVital: true,
      _vitalsData: [{}],
    });
    expect(first.event.fbMessage.theForm).not.toContain('istory');
    expect(events(given).linked).toHaveLength(1);
  });

  it('tells a draft, a changed event and an order', () => {
    const given = note({}, { type: 'save', eventAscnNo: '42' } as never);
    given.form._order = { flagType: 'URGENT' };
    expect(events(given).directive).toMatchObject({
      eventStatus: 'DRFT',
      eventAscnNo: 42,
      priority: 'URGENT',
      orderingPractId: 'P1',
      vxencounterId: 7,
      encounterId: null,
      integrateHis: 'N',
    });
  });

  it.each(UNFRIENDLY)('is no success after $name', async ({ give, end }) => {
    const failed = vi.fn();
    TestBed.inject(CareEvents)
      .saveEvent(events(note({})).event)
      .subscribe({ error: failed });
    await give('/events/createEvent');
    expect(failed).toHaveBeenCalledWith(expect.objectContaining({ end }));
  });
});

it.each([
  [{ a: [1, { b: 2 }] }, { a: [1, { b: 2 }] }, true],
  [{ a: 1, b: undefined }, { a: 1 }, true],
  [{ a: 1 }, { a: 1, b: null }, false],
  [[], {}, false],
  [[1], [1, 2], false],
  ['1', 1, false],
])('compares %j with %j', (one, other, isSame) => {
  expect(compareNoteContent(one, other)).toBe(isSame);
  expect(compareNoteContent(other, one)).toBe(isSame);
});
