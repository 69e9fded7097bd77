import { answers, field } from '../../../testing/forms';
import type { FormSection, FormTopic, ResultBand } from '../model/form.types';
import { computeOutComes, getOutcome } from './outcomes';
import { calculateInterpretationScore, getScores } from './scores';

const howOften = () => answers('0', '1', '2', '3').map((one, score) => ({ ...one, score }));
const points = (...scores: number[]) => answers('a', 'b').map((one, index) => ({ ...one, score: scores[index] }));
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
    expect(calculateInterpretationScore(topic)).toMatchObject({ score, value, code: value });
    expect(getScores(topic)).toMatchObject({ scoreValue: score, outcome: value, scoreDomain: 'GAD7' });
    const entry = score ? [{ name: 'GAD7', value: score }] : [];
    expect(computeOutComes([topic]).outcomes).toEqual(entry);
  });

  const LOW_AND_HIGH: ResultBand[] = [
    { to: 2, value: 'Low' },
    { from: 3, to: '', value: 'High', scoreDomainCode: 'S' },
  ];
  it.each<[string, Partial<FormSection>, number, string, ResultBand[]?]>([
    ['open bands', { selected: '3' }, 3, 'High'],
    ['several answers', { type: 'check', selected: '3,1' }, 4, 'High'],
    ['several pictures', { type: 'segment', iconsApplicable: true, selected: '3,1' }, 4, 'High'],
    ['codified', { codify: 'Y', answer: undefined, domainControls: { answer: howOften() }, selected: '3' }, 3, 'High'],
    ['an answer that scores 0', { selected: '0' }, 0, 'Low'],
    ['no answer yet', { selected: null }, 0, ''],
    ['half points', { type: 'check', selected: 'a,b', answer: points(0.1, 0.2) }, 0.3, 'A', [{ to: 0.3, value: 'A' }]],
    ['a band for 0 alone', { selected: '0' }, 0, 'None', [{ from: 0, to: 0, value: 'None' }, ...LOW_AND_HIGH.slice(1)]],
    [
      'overlapping bands',
      { selected: '3' },
      3,
      'B',
      [
        { from: 1, to: 5, value: 'A' },
        { from: 3, to: 9, value: 'B' },
      ],
    ],
  ])('is sent as the patient reads it: %s', (_, more, score, value, results = LOW_AND_HIGH) => {
    const topic = { results, sections: [field('radio', 'A', { codify: 'N', answer: howOften(), ...more })] };
    expect(calculateInterpretationScore(topic)).toMatchObject({ score, value });
    const scoreDomain = value === 'High' ? 'S' : null;
    expect(getScores(topic)).toMatchObject({ scoreValue: score, outcome: value, scoreDomain });
  });
});

it.each<[string, Partial<FormTopic>, string]>([
  ['seen', { _isSeen: true }, 'Rest'],
  ['never opened', {}, ''],
])('A topic of boxes that are all unticked has a meaning only once it was seen: %s', (_, more, value) => {
  const boxes = field('check', 'A', { domainControls: { multiSelect: 'Y', answer: points(1, 2) } });
  const topic = { results: [{ to: 2, value: 'Rest' }], sections: [boxes], ...more };
  expect(calculateInterpretationScore(topic)).toMatchObject({ score: 0, value });
  expect(getScores(topic)).toMatchObject({ scoreValue: 0, outcome: value });
});

describe('The outcomes of a form', () => {
  it.each([
    [200, 'H'],
    [140, null],
    ['80', 'L'],
    [0, 'L'],
    ['95.5', null],
    [null, null],
    ['', null],
  ])('mark the reading %s as %s', (selected, mark) => {
    const pressure = field('numericInteger', 'BPSYS', {
      selected,
      domainControls: { normalLow: 90, normalHigh: '140' },
    });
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
      'a 0 that may be chosen',
      { type: 'numericInteger', selected: 0, domainControls: {} },
      [{ name: 'X', value: 0, significant: false }],
    ],
    [
      'several pictures, of which one matters',
      { type: 'segment', selected: 'a,b', domainControls: { significant: true, iconsApplicable: true } },
      [{ name: 'X', value: 'a,b', significant: true }],
    ],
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
