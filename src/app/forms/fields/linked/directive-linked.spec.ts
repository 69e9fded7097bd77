import { drawFields, field } from '../../../../testing/forms';
import { UserCatalogs } from '../../data/user-catalogs';
import type { LinkedConceptValue, LinkedFilledForm } from '../../model/form.types';

const DIET = { id: 'DIET', label: 'Diet', noteContent: { topics: [{ sections: [field('text', 'WHY')] }] } };
const CATALOG = [{ facilityId: '', directiveCode: 'ADV', directiveControls: { known: 'Y' }, selectedConcepts: [DIET] }];

const copy = (id: string): LinkedConceptValue => ({
  id,
  conceptName: id,
  directiveCode: 'ADV',
  _copied: true,
  values: [{ code: 'WHY', values: 'salt' }],
});

function draw(selectedValues: LinkedConceptValue[], _filledConcepts?: LinkedFilledForm[]) {
  const openConsultationNote = vi.fn();
  const domainControls = {
    directives: [{ directiveCode: 'ADV' }, { directiveCode: 'OWN', directiveControls: { own: 1 } }],
  };
  const section = field('directiveLinkedField', 'F', { domainControls, selectedValues, _filledConcepts });
  const catalogs = { provide: UserCatalogs, useValue: { getUserCatalogs: () => CATALOG } };
  const drawn = drawFields([section], { openConsultationNote }, [catalogs]);
  /** The first button of a form edits it, the last removes it. */
  const press = (index: number, button: 0 | -1) => {
    const form = drawn.host('F')!.querySelectorAll('li')[index];
    [...form.querySelectorAll('button')].at(button)!.click();
    drawn.fixture.detectChanges();
  };
  return { ...drawn, section, openConsultationNote, press };
}

describe('The field that lists other forms', () => {
  it('fills the forms of an earlier note, at their places, and leaves those of the catalogue empty', () => {
    const { section } = draw([{ id: 'OWN' }, copy('DIET'), copy('UNKNOWN')]);
    const [own, filled, unknown] = section._filledConcepts!;
    expect([own, unknown]).toEqual([undefined, undefined]);
    expect(filled).toMatchObject({ id: 'DIET', directiveCode: 'ADV', _copied: true, type: 'submit' });
    expect(filled.form!.noteContent!.topics![0].sections![0].selected).toBe('salt');
    expect(DIET.noteContent.topics[0].sections[0].selected).toBeUndefined();
  });

  it('takes the controls of its directives from the catalogue, and keeps those that it lacks', () => {
    const { section } = draw([]);
    expect(section.domainControls!.directives!.map((entry) => entry.directiveControls)).toEqual([
      { known: 'Y' },
      { own: 1 },
    ]);
  });

  it('takes a copy over and gives it back, but drops what is its own', () => {
    const own = { id: 'OWN', conceptName: 'Own' };
    const { section, tap, press } = draw([own, copy('DIET')], [{ id: 'OWN' } as LinkedFilledForm]);
    const state = () => section.selectedValues!.map(({ id, copiedToForm }) => [id, copiedToForm]);

    tap('F', 'lbl_copy');
    expect([state()[1], section._filledConcepts![1].copiedToForm]).toEqual([['DIET', true], true]);
    press(1, -1);
    expect([state()[1], section._filledConcepts![1].copiedToForm]).toEqual([['DIET', false], false]);
    press(0, -1);
    expect(state()).toEqual([['DIET', false]]);
    expect(section._filledConcepts!.map(({ id }) => id)).toEqual(['DIET']);
  });

  it('reports the wish to edit', () => {
    const { section, openConsultationNote, press } = draw([{ id: 'A' }, { id: 'B' }]);
    press(1, 0);
    expect(section.selectedValues!.map(({ editable }) => editable)).toEqual([undefined, true]);
    expect(openConsultationNote).toHaveBeenCalledWith(section);
  });

  it('asks for a first form', () => {
    const { tap, openConsultationNote } = draw([]);
    tap('F', 'Enter F');
    expect(openConsultationNote).toHaveBeenCalledOnce();
  });
});
