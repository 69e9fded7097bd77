import { answers, drawFields, field } from '../../../testing/forms';

const smokes = { conditional: true, conditionalFieldCode: 'SMOKE', conditionalFieldValue: 'Yes' };

function smokingForm() {
  return drawFields([
    field('radio', 'SMOKE', { domainControls: { answer: answers('Yes', 'No') } }),
    field('numericInteger', 'PERDAY', { ...smokes, mandatory: 'true' }),
    field('formula', 'WEEK', { formula: 'PERDAY*7', formulaVariables: ['PERDAY'], ...smokes }),
    field('text', 'NAME'),
  ]);
}

describe('A form while it is filled', () => {
  it('shows, computes and empties fields as the answers change', () => {
    const { tap, type, host, topic } = smokingForm();
    expect(host('PERDAY')).toBeNull();

    tap('SMOKE', 'Yes');
    type('PERDAY', '10');
    expect(topic.sections![2].selected).toBe(70);

    tap('SMOKE', 'No');
    expect(host('PERDAY')).toBeNull();
    expect(topic.sections!.map(({ selected }) => selected)).toEqual(['No', null, null, undefined]);
  });

  it('judges a field that comes with a value only once its source has its default', () => {
    const answer = answers('Yes', 'No').map((one, index) => ({ ...one, default: !index }));
    const { topic } = drawFields([
      field('radio', 'SMOKE', { domainControls: { answer } }),
      field('numericInteger', 'PERDAY', { ...smokes, selected: 10 }),
    ]);
    expect(topic.sections!.map(({ selected }) => selected)).toEqual(['Yes', 10]);
  });

  it('keeps the field into which the patient types, and runs no rule without a change', () => {
    const { type, find, fixture, page, topic } = smokingForm();
    document.body.append(page);
    const name = find<HTMLInputElement>('NAME', 'input');
    name.focus();
    for (const text of ['N', 'No', 'Nor', 'Nora']) type('NAME', text);
    expect(find('NAME', 'input')).toBe(name);
    expect(document.activeElement).toBe(name);

    const judged = vi.fn(() => true);
    Object.defineProperty(topic.sections![1], 'conditional', { get: judged });
    fixture.detectChanges();
    expect(judged).not.toHaveBeenCalled();
    type('NAME', 'Nora A');
    expect(judged).toHaveBeenCalled();
  });

  it('locks only the answers with which the form came, and not what is wrong or was hidden since', () => {
    const once = { updateOnlyBlankYn: 'Y' };
    const { tap, type, form, topic, host, fixture } = drawFields([
      field('radio', 'SMOKE', { domainControls: { answer: answers('Yes', 'No') }, selected: 'Yes' }),
      field('text', 'GIVEN', { ...once, selected: 'a' }),
      field('text', 'HIDDEN', { ...once, ...smokes, selected: 'a' }),
      field('numericInteger', 'WRONG', { ...once, domainControls: { maxValue: 5 }, selected: 9, _validationErr: 'No' }),
      field('numericInteger', 'WEIGHT', once),
    ]);
    const open = () =>
      topic.sections!.map(({ domainCode }) => domainCode!).filter((code) => host(code)?.querySelector('input'));
    expect(open()).toEqual(['SMOKE', 'WRONG', 'WEIGHT']);

    type('WEIGHT', '700');
    for (const isOpen of [false, true]) {
      topic._isOpen = isOpen;
      form.changed();
      fixture.detectChanges();
    }
    tap('SMOKE', 'No');
    tap('SMOKE', 'Yes');
    type('HIDDEN', 'b');
    expect(open()).toEqual(['SMOKE', 'HIDDEN', 'WRONG', 'WEIGHT']);
  });
});
