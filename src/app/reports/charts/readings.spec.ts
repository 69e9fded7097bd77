import { FLOWSHEET_PERIODS } from '../../shared/charts/templates';
import { type Reading, isOnLine, limitsIn, lineOf, markOf, readingsIn } from './readings';

describe('the readings of a period', () => {
  const [week, month, , max] = FLOWSHEET_PERIODS;
  const at = (text: string, value: Reading['value'] = 5): Reading => ({ at: text, value });
  beforeEach(() => void vi.useFakeTimers({ now: new Date('2026-03-31T15:00:00'), toFake: ['Date'] }));

  it.each([
    ['2026-03-24 00:00', true, true],
    ['2026-03-24 00:00', false, false],
    ['2026-03-24 00:01', false, true],
    ['2026-03-23 23:59', true, false],
    ['2026-04-01 08:00', false, true],
  ])('a week has one of %s (its first instant counts: %s): %s', (text, withFirstInstant, expected) => {
    expect(readingsIn([at(text)], week, withFirstInstant)).toHaveLength(expected ? 1 : 0);
  });

  it('a month back from the 31st begins on the last day of February; what has no value counts only in "MAX"', () => {
    const list = [
      at('2026-02-28 10:00'),
      at('2026-03-30 10:00', '120/80'),
      at('2026-02-27 10:00'),
      at('2026-03-30 09:00', ''),
    ];
    expect([readingsIn(list, month), readingsIn(list, max)]).toEqual([list.slice(0, 2), list]);
  });
});

it.each<[string, [under: string, unit?: string][], drawn: number[]]>([
  [
    'another hospital’s without a unit',
    [['N10', 'g/dL'], ['N20'], ['N10'], ['N20', 'g/dL'], ['N20', 'g/L']],
    [0, 2, 3],
  ],
  ['what two hospitals measure without units', [['N20'], ['N10'], ['N20']], [0, 2]],
  ['a unit that the newest hospital leaves out', [['N20'], ['N10', 'g/L'], ['N20']], [0, 2]],
])('no line joins %s', (_, known, drawn) => {
  const readings = known.map(([under, unit], value) => ({ under, unit, value }));
  const line = lineOf(readings);
  expect(readings.filter((reading) => isOnLine(reading, line)).map(({ value }) => value)).toEqual(drawn);
});

it.each([
  ['-2-2', { low: -2, high: 2 }],
  ['3.5-6.1', { low: 3.5, high: 6.1 }],
  ['-5--1', { low: -5, high: -1 }],
  ['.5-1.2', { low: 0.5, high: 1.2 }],
  ['3.5-', { low: 3.5 }],
  ['-5', { high: 5 }],
  ['70-110 mg/dL', { low: 70, high: 110 }],
  ['70 mg/dL - 110 mg/dL', { low: 70, high: 110 }],
  ['4.5–11.0 x10^9/L', { low: 4.5, high: 11 }],
  // A comma may stand for thousands or for a point.
  ['0-1,030', { low: 0 }],
  ['1,005-1,030', {}],
  ['Non-reactive', {}],
  ['Type 1-2', {}],
  ['<5', {}],
  [undefined, {}],
])('the limits in %j', (range, limits) => expect(limitsIn(range)).toEqual(limits));

it.each([
  [-3, { low: -2, high: 2 }, 'LOW'],
  ['10', { low: 2.5, high: 7 }, 'HIGH'],
  [9, { low: 70 }, 'LOW'],
  [-1, { low: 0 }, 'LOW'],
  ['-', { low: 1 }, undefined],
  [5, {}, undefined],
])('%j within %j is marked %s', (value, limits, mark) => expect(markOf(value, limits)).toBe(mark));
