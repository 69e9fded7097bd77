import { answers, field } from '../../../testing/forms';
import type { FormSection, FormTopic, ResultBand } from '../model/form.types';
import { computeOutComes, getOutcome } from './outcomes';
import { calculateInterpretationScore, getScores } from './scores';

const howOften = () => answers('0', '1', '2', '3').map((one, score) => ({ ...one, score }));
const FEELINGS: ResultBand[] = [
  { from: 0, to: 4, value: 'Minimal', scoreDomainCode: 'GAD7' },
  { from: 5, to: 9, value: 'Mild', scoreDomainCode: 'GAD7' },
  { from: 10, to: 14, value: 'Moderate', scoreDomainCode: 'GAD7' },
  { from: 15, to: 21, value: 'Severe', scoreDomainCode: 'GAD7' },
];
/** Seven questions, with one digit for each answer. */
const feelings = (digits: string, more: Partial<FormTopic> = {}): FormTopic => ({
  topic: 'How you feel',
  results: FEELINGS,
  sections: [...digits].map((selected, index) =>
    field('radio', `GAD${index}`, { codify: 'N', answer: howOften(), selected }),
  ),
  ...more,
});

describe('The score of a topic', () => {
  it.each([
    ['0000000', 0, 'Minimal'],
    ['1111000', 4, 'Minimal'],
    ['1111100', 5, 'Mild'],
    ['2130120', 9, 'Mild'],
    ['2130121', 10, 'Moderate'],
    ['2222222', 14, 'Moderate'],
    ['3333300', 15, 'Severe'],
    ['3333333', 21, 'Severe'],
  ])('with the answers %s is %i, live and stored', (digits, score, value) => {
    const topic = feelings(digits);
    expect(calculateInterpretationScore(topic)).toEqual({ score, value, code: value });
    expect(getScores(topic)).toMatchObject({ scoreValue: score, outcome: value, scoreDomain: 'GAD7' });
    const entry = score ? [{ name: 'GAD7', value: score }] : [];
    expect(computeOutComes([topic]).outcomes).toEqual(entry);
  });

  it.each<[string, Partial<FormSection>, ResultBand[], number, string, number, string]>([
    [
      'open bands',
      { selected: '3' },
      [
        { to: 1, value: 'A' },
        { from: 2, to: '', value: 'B' },
      ],
      3,
      'B',
      3,
      '',
    ],
    [
      'overlapping bands',
      { selected: '3' },
      [
        { from: 1, to: 5, value: 'A' },
        { from: 3, to: 9, value: 'B' },
      ],
      3,
      'B',
      3,
      'B',
    ],
    ['several answers', { type: 'check', selected: '3,1' }, [{ from: 1, to: 9, value: 'A' }], 4, 'A', 0, ''],
    [
      'several pictures',
      { type: 'segment', iconsApplicable: true, selected: '3,1' },
      [{ from: 1, to: 9, value: 'A' }],
      4,
      'A',
      0,
      '',
    ],
    [
      'codified answers',
      { codify: 'Y', answer: undefined, domainControls: { answer: howOften() }, selected: '2' },
      [{ from: 1, to: 9, value: 'A' }],
      2,
      'A',
      0,
      '',
    ],
  ])('follows rules of its own for each: %s', (_, more, results, live, value, stored, outcome) => {
    const topic = { results, sections: [field('radio', 'A', { codify: 'N', answer: howOften(), ...more })] };
    expect(calculateInterpretationScore(topic)).toMatchObject({ score: live, value });
    expect(getScores(topic)).toMatchObject({ scoreValue: stored, outcome });
  });
});

describe('The outcomes of a form', () => {
  it.each([
    [200, 'H'],
    [140, null],
    ['80', 'L'],
    [null, null],
    ['', null],
  ])('mark the reading %s as %s', (selected, mark) => {
    const pressure = field('numericInteger', 'BPSYS', { selected, domainControls: { normalLow: 90, normalHigh: 140 } });
    computeOutComes([{ sections: [pressure] }]);
    expect(pressure.resultIndicator).toBe(mark);
  });

  it.each<[string, Partial<FormSection>, unknown]>([
    [
      'a plain question',
      { codify: 'N', question: [{ locale: 'en', text: 'Pain?' }], outcomeField: { available: true }, selected: 'b' },
      [{ name: 'Pain?', value: 'b', significant: false }],
    ],
    [
      'an answer that matters',
      { selected: 'b', domainControls: { significant: true } },
      [{ name: 'X', value: 'b', significant: true }],
    ],
    [
      'one that doesn’t',
      { selected: 'a', domainControls: { significant: true } },
      [{ name: 'X', value: 'a', significant: false }],
    ],
    ['nothing', { domainControls: {} }, [{ name: 'X', value: null, significant: false }]],
    [
      'several chosen values',
      { type: 'check', selected: 'b,a', domainControls: { significant: true, multiSelect: 'Y' } },
      [
        { name: 'X', value: 'b', significant: true },
        { name: 'X', value: 'a', significant: false },
      ],
    ],
  ])('name %s', (_, more, entries) => {
    const answer = answers('a', 'b').map((one, significant) => ({ ...one, significant }));
    const controls = more.domainControls && { ...more.domainControls, answer, outcomeField: { available: true } };
    expect(getOutcome(field('radio', 'X', { ...more, domainControls: controls }))).toEqual(entries);
  });
});
