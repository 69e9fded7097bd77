import { answers, drawFields, field } from '../../../testing/forms';
import type { FormSection, FormTopic } from '../model/form.types';
import { getReportingOutcomes, reportingOutcomeForSection } from './reporting';
import { save } from './save';

const reported = (type: string, code: string, more: Partial<FormSection> = {}) =>
  field(type, code, { domainControls: { reportingFieldYn: 'Y' }, ...more });

describe('The record of a filled form', () => {
  it('holds sums as they are stored, and is left alone by what is filled in later', () => {
    const { type, tap, host, form, topic, fixture } = drawFields([
      field('radio', 'SMOKE', { domainControls: { answer: answers('Yes', 'No') } }),
      field('numericDecimal', 'WEIGHT'),
      field('numericInteger', 'HEIGHT'),
      field('formula', 'BMI', {
        codify: 'N',
        formula: 'WEIGHT/((HEIGHT/100)*(HEIGHT/100))',
        formulaVariables: ['WEIGHT', 'HEIGHT'],
        results: [{ from: 18.5, to: 25, value: 'Normal' }],
      }),
      field('formula', 'HIDDEN', {
        formula: 'WEIGHT*2',
        formulaVariables: ['WEIGHT'],
        conditional: true,
        conditionalFieldCode: 'SMOKE',
        conditionalFieldValue: 'Yes',
      }),
    ]);
    type('WEIGHT', '70');
    type('HEIGHT', '175');
    tap('SMOKE', 'No');
    expect(host('BMI')?.textContent).toMatch(/22\.86.*Normal/);

    const { topics } = save([topic]);
    const sent = () => JSON.stringify(topics);
    const before = sent();
    expect(topics[0].sections?.map(({ selected }) => selected)).toEqual(['No', 70, 175, '22.86', undefined]);
    expect(topics[0].sections?.[3].selectedInterpretation).toBe('Normal');

    type('HEIGHT', '180');
    form.changed();
    fixture.detectChanges();
    expect(sent()).toBe(before);
    expect(save([topic]).topics[0].sections?.[3].selected).toBe('21.60');
  });

  it('leaves a result alone that came without what it is worked out from, and can only be read', () => {
    const risk = field('formula', 'RISK', { formula: 'AGE*2', formulaVariables: ['AGE'], selected: '5.00' });
    const sections = [field('numericInteger', 'AGE'), risk];
    const stored = save([{ sections, displayOption: 'V' }, { sections: structuredClone(sections) }]).topics;
    expect(stored.map((topic) => topic.sections?.[1].selected)).toEqual(['5.00', null]);
  });

  it('adds codes, titles and marks', () => {
    const answer = answers('A', 'B');
    const stale = { selectedCode: 'old' };
    const sections = [
      field('radio', 'R', { selected: 'B', domainControls: { answer }, ...stale }),
      field('radio', 'NONE', { selected: 'Z', domainControls: { answer }, ...stale }),
      field('masterLinked', 'M', { selected: 'x', selectedCode: 'M1', domainControls: { answer: [] } }),
      field('text', 'PLAIN', { codify: 'N', selected: 'x', ...stale }),
    ];
    const topics: FormTopic[] = [
      { id: 1, topic: 'One', sections },
      { id: 2, topic: 'Two', sections: [field('text', 'E')] },
      { id: 3, topic: 'Note', type: 'addendum', adId: '', sections: [] },
      { id: 4, topic: 'Own', type: 'addendum', adId: 17, sections: [] },
    ];
    const [one, two, note, own] = save(topics).topics;
    expect(one.sections?.map(({ selectedCode }) => selectedCode)).toEqual(['B', undefined, 'M1', undefined]);
    expect([one.showTopicInPreview, two.showTopicInPreview]).toEqual([true, false]);
    expect(note.topic).toMatch(/^Added by .+ \d{2} \w{3} \d{4} \d{2}:\d{2}:\d{2} [ap]m$/);
    expect(own.topic).toBe('Own');
  });

  it('lists codified answers once for each title, and is empty for an empty form', () => {
    const copy = (selected: string, title = 'Vitals') => ({
      topic: title,
      sections: [field('text', 'A', { selected }), field('text', 'B', { codify: 'N', selected: 'x' })],
    });
    expect(save([copy('1'), copy('', 'Empty'), copy('2')]).codifiedOutComes).toEqual([
      {
        topic: 'Vitals',
        outcomes: [
          { code: 'A', value: '1' },
          { code: 'A', value: '2' },
        ],
      },
    ]);
    const none = { codifiedOutComes: [], reportingOutComes: null, outcome: [], topicOutcomes: [], topics: [] };
    expect(save([])).toEqual({ ...none, type: 'submit' });
  });
});

describe('The summary for the doctor', () => {
  it('numbers the topics that have something to report', () => {
    const topic = (name: string, ...sections: FormSection[]) => ({ topic: name, sections });
    const summary = getReportingOutcomes(
      [
        topic('One', reported('text', 'A', { selected: 'a' })),
        topic('Two', field('text', 'B', { selected: 'b' }), reported('text', 'C')),
        topic('Three', reported('masterLinked', 'D', { selected: 'd', selectedCode: 'D1', selectedValue: 'Drug' })),
      ],
      'NOTE',
    );
    expect(summary?.noteCode).toBe('NOTE');
    expect(summary?.topics.map(({ topicName, seqNo }) => [topicName, seqNo])).toEqual([
      ['One', 1],
      ['Three', 2],
    ]);
    expect(summary?.topics[1].codes[0]).toMatchObject({ selectedCode: 'D1', selectedvalue: 'Drug' });
  });

  it('holds a 0 only where the patient may choose it', () => {
    const drinks = (code: string, minValue: number) => {
      const domainControls = { reportingFieldYn: 'Y', minValue };
      return field('numericIntegerRange', code, { selected: 0, domainControls });
    };
    const { codifiedOutComes, reportingOutComes } = save([{ sections: [drinks('A', 0), drinks('B', 1)] }]);
    expect(codifiedOutComes?.[0].outcomes).toEqual([{ code: 'A', value: 0 }]);
    expect(reportingOutComes?.topics[0].codes).toMatchObject([{ code: 'A', values: 0, displayTxt: 0 }]);
  });

  it('joins the parts of a field, and names the visit that it has booked', () => {
    const unit = { answer: [{ code: 'MG', localName: [{ locale: 'en', text: 'milligrams' }] }], reportingFieldYn: 'Y' };
    const dose = field('compositeField', 'DOSE', {
      codify: 'N',
      selected: '5#_#MG',
      multipleFields: [
        reported('numericInteger', 'DOSE1', { selected: 5 }),
        reported('select', 'DOSE2', { selected: 'MG', domainControls: unit }),
      ],
      externalEvent: 'BOOK_APPT',
      apptRefNumber: 'R1',
      apptData: { apptDate: '2024-03-05', apptTime: '14:30' },
    });
    const booked = '05 March 2024 2:30 pm (R1)';
    expect(getReportingOutcomes([{ sections: [dose] }])?.topics[0].codes).toEqual([
      { name: 'DOSE1#_#DOSE2', code: 'DOSE1#_#DOSE2', values: '5 MG', displayTxt: '5 milligrams' },
      { name: 'Appointment booked', code: 'BOOK_APPT', values: booked, displayTxt: booked, apptRefNumber: 'R1' },
    ]);
  });

  it.each<[string, string, unknown, string | null | undefined, Partial<FormSection>?]>([
    ['date', 'D', '2024-03-05T00:00:00.000Z', '05-Mar-2024'],
    ['date', 'D', '', null],
    ['dateAndTime', 'D', '2024-03-05T14:30:00', '05-Mar-2024 2:30 pm'],
    ['time', 'D', '2024-03-05T14:30:00', '2:30 pm'],
    ['timePeriod', 'D', '3 days', '3 days', { dropdownOptionSelected: 'days' }],
    ['segment', 'PRESFRQ', 'OD', 'Once a day'],
    ['segment', 'PRESROUTE', 'PO', 'By mouth'],
    ['segment', 'OTHER', 'OD', 'OD'],
    ['resultLinked', 'D', [{ resultNum: 5.4, uom: 'mmol/L' }], '5.4 mmol/L'],
    ['resultLinked', 'D', [], ''],
    ['draw', 'D', '/files/1.png', undefined],
  ])('shows a %s (%s) of %j as %s', (type, code, selected, displayTxt, more = {}) => {
    const frequencies = [{ Freqcode: 'OD', Freqdesc: 'Once a day' }];
    const routes = [{ routecode: 'PO', routedesc: 'By mouth' }];
    expect(reportingOutcomeForSection(field(type, code, { selected, ...more }), frequencies, routes)).toMatchObject({
      type,
      code,
      displayTxt,
    });
  });
});
