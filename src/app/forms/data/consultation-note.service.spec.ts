import { HttpTestingController } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';

import { answers, field } from '../../../testing/forms';
import { provideMemoryStore } from '../../../testing/memory-store';
import { provideServer, server } from '../../../testing/server';
import { UNFRIENDLY } from '../../../testing/unfriendly';
import { SessionStore } from '../../core/session/session.store';
import { ClinicalFormService } from './clinical-form.service';
import { ConsultationNoteService } from './consultation-note.service';
import { type DirectiveCatalogueEntry, UserCatalogs } from './user-catalogs';

const CATALOG: DirectiveCatalogueEntry[] = [
  { facilityId: '10', directiveCode: 'LAB', selectedConcepts: [{ id: 'CBC', label: 'Blood' }, { id: 'CRP' }] },
  { facilityId: '20', directiveCode: 'LAB', selectedConcepts: [{ id: 'X' }] },
  { facilityId: '10', directiveCode: 'REF', directiveControls: { referralRelated: 'Y', referralTarget: 'X' } },
  { facilityId: '10', directiveCode: 'PRES', directiveControls: { isPrescription: 'Y', checkStockForFav: 'Y' } },
];
/** What each note of the first form gets. */
const CBC = { directiveCode: 'LAB', conceptCode: 'CBC', conceptName: 'Blood' };
const linked = (...codes: string[]) =>
  field('directiveLinkedField', 'F', {
    domainControls: { directives: codes.map((directiveCode) => ({ directiveCode })) },
  });

function open(catalog = CATALOG) {
  TestBed.configureTestingModule({
    providers: [
      provideMemoryStore(),
      provideServer(),
      { provide: UserCatalogs, useValue: { getUserCatalogs: () => catalog } },
    ],
  });
  vi.spyOn(TestBed.inject(SessionStore), 'getRepoUrl').mockReturnValue('https://records.test/');
  return TestBed.inject(ConsultationNoteService);
}

function watch(operation: Observable<unknown>): unknown[] {
  const seen: unknown[] = [];
  operation.subscribe({ next: (value) => seen.push(value), error: () => seen.push('failed') });
  return seen;
}

describe('Forms that hold other forms', () => {
  it('finds the forms of a facility, and those of a directive in any', () => {
    const notes = open();
    expect(notes.getAvailableConcepts(linked('LAB'), '10').map(({ id }) => id)).toEqual(['CBC', 'CRP']);
    expect(notes.getAvailableConcepts(linked('LAB'))).toEqual([]);
    expect(notes.getConceptFromLocal('LAB', 'CRP')).toEqual({ id: 'CRP' });
    expect([notes.getConceptFromLocal('LAB', 'X'), notes.getDirectiveControls('LAB')]).toEqual([undefined, null]);
  });

  it.each([
    [['REF'], { isReferral: true, isCrossReferral: true, isPrescription: false }],
    [['PRES', 'LAB'], { isReferral: false, isPrescription: true, checkStockForFav: true, isVital: false }],
    [[], { isReferral: false, isPrescription: false }],
  ])('knows what the directives %j are for', (codes, flags) => {
    open();
    const seen = watch(TestBed.inject(ClinicalFormService).directiveLinkedControls(codes, '10', true));
    expect(seen).toEqual([expect.objectContaining(flags)]);
  });

  it('fills fields by their codes, choices by their text', () => {
    const parts = [
      field('numericInteger', 'DOSE1'),
      field('select', 'DOSE2', { domainControls: { answer: [{ ...answers('mg')[0], code: 'MG' }] } }),
    ];
    const dose = field('compositeField', 'DOSE', { multipleFields: parts });
    const [known, other] = [field('text', 'WHY'), field('text', 'OTHER', { selected: 'kept' })];
    const form = { noteContent: { topics: [{ sections: [dose, known, other] }] } };

    const notes = open();
    notes.findAndFillForm(form, { DOSE1: 5, DOSE2: 'mg', WHY: 'pain', OTHER: '' });
    expect([dose, known, other].map(({ selected }) => selected)).toEqual(['5#_#MG', 'pain', 'kept']);
    notes.findAndFillForm(form, { DOSE2: 'drops' });
    expect(dose.selected).toBe('5#_#MG');
  });

  it('sums up answers', () => {
    const shown = ['A', '', 'B'].map((displayTxt) => ({ displayTxt }));
    expect(open().parsedOutcomeValue([...shown, { values: 'C' }])).toBe('A, B, C');
  });

  it('lists a filled form with the answers of all its topics', () => {
    const notes = open();
    const codes = [{ displayTxt: 'A' }, { displayTxt: 'B' }];
    const reportingOutComes = { topics: codes.map((code, seqNo) => ({ codes: [code], seqNo })) };
    const form = { id: 'CBC', label: 'Blood', type: 'P', teamPractName: 'Dr. Reem' };
    expect(notes.generateFilledConceptValue([form], notes.parseSelectedConcepts({ reportingOutComes }))).toMatchObject({
      id: 'CBC',
      conceptName: 'Blood',
      team: 'Dr. Reem',
      teamType: 'P',
      values: codes,
      parsedValue: 'A, B',
    });
    expect(notes.parseSelectedConcepts({ reportingOutComes: null })).toEqual([]);
  });

  it('knows what a linked field hides, and for which fields forms can be suggested', () => {
    const notes = open();
    const [first, second] = [linked('PRES', 'LAB'), linked('PRES')];
    Object.assign(first, { domainCode: 'DRUGS', enableSmartSuggestYn: 'Y', domainCodesForSmartSuggest: ['WHY'] });
    Object.assign(first.domainControls!, { hidePayableInfo: true });
    Object.assign(second.domainControls!, { hidePayableInfo: true, hidePreview: true });
    const [[shown], [hidden]] = [first, second].map((one) => watch(notes.getParsedDirectiveControl(one, '10')));
    expect(shown).toMatchObject({ isPrescription: true, hidePayable: true });
    expect(hidden).toMatchObject({ isPrescription: true, hideCartScreen: true });
    expect(hidden).not.toHaveProperty('hidePayable');
    expect(notes.getSmartSuggestionJson([{ sections: [first] }, { sections: [second] }])).toEqual({
      DRUGS: { domainCode: 'DRUGS', directives: ['PRES', 'LAB'], domainCodesForSmartSuggest: ['WHY'] },
    });
  });

  it.each([
    [
      'once the last is there',
      { status: 200, statusText: 'OK' },
      [[expect.objectContaining({ note: 3 }), { note: 1, ...CBC }]],
    ],
    ['not when one fails', { status: 500, statusText: 'Error' }, []],
  ])('gives the earlier notes of all forms %s', (_, end, notes) => {
    const seen = watch(open().checkForSingleInstanceConceptsToPopulateNote('U1', 'LAB'));
    const requests = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith('/events/getRecordedNotes'));
    requests[1].flush([{ note: 3 }]);
    expect(seen).toEqual([]);
    requests[0].flush([{ note: 1 }], end);
    expect(seen).toEqual(notes);
  });

  // prettier-ignore
  it.each<[string, (notes: ConsultationNoteService) => Observable<unknown>, object | null, unknown, unknown]>([
    ['/visits/specialities', (notes) => notes.searchReferral('S', '10'), null, [1], [1]],
    ['/workflow/referralSearch', (notes) => notes.searchReferral('D', '10'), { type: 'D', searchString: '', facilityId: '10' }, [1], [1]],
    ['/facility/A%2FB%3F?facilityId=10', (notes) => notes.getFacilityForSpeciality('A/B?', '10'), null, [1], [1]],
    ['api/outpatients/getSlotsForClinic', (notes) => notes.getSlotsForSpec('10'), { facilityId: '10', pNoOfAvailableDays: 10, fromDate: '2026/08/31', toDate: '2027/02/28' }, { availability: [1] }, [1]],
    ['api/outpatients/getServiceAmount', (notes) => notes.getServiceAmount('U1', 7, '10', 'OP', ['CBC']), { catalogCodes: ['CBC'], custCode: null }, [1], { status: 'SUCCESS', data: [1] }],
  ])('asks %s', async (path, ask, body, data, yielded) => {
    vi.useFakeTimers({ now: new Date(2026, 7, 31, 12), toFake: ['Date'] });
    const notes = open();
    const seen = watch(ask(notes));
    const sent = await server.answer(path, data);
    if (body) expect(sent).toMatchObject(body);
    else expect(sent).toBeNull();
    expect(seen).toEqual([yielded]);

    for (const { give } of UNFRIENDLY.filter(({ name }) => name !== '[]')) {
      const failed = watch(ask(notes));
      await give(path);
      expect(failed).toEqual(['failed']);
    }
  });
});
