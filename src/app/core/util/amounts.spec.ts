import { fixDecimalPlaces } from './amounts';

describe('fixDecimalPlaces', () => {
  it.each<[value: unknown, kind: 'number' | 'string', mode: string, decimals: number, result: number | string]>([
    [12.345, 'string', 'T', 2, '12.34'],
    [12.3996, 'string', 'T', 2, '12.40'],
    [5, 'string', 'T', 2, '5.00'],
    ['10', 'string', 'T', 2, '10.00'],
    [12.34, 'string', 'T', 0, '12'],
    [2.34567, 'string', 'T', 3, '2.345'],
    [12.3, 'number', 'T', 2, 12.3],
    [2.5, 'string', 'R', 0, '2.50'],
    [2.5, 'number', 'R', 3, 2.5],
    [1.005, 'string', 'R', 2, '1.01'],
    [0, 'string', 'T', 2, 0],
    ['0.00', 'string', 'T', 2, 0],
    ['', 'string', 'T', 2, 0],
    [null, 'number', 'T', 2, 0],
    [undefined, 'number', 'T', 2, NaN],
    ['free', 'string', 'T', 2, NaN],
  ])('%j as %s, mode %s, %i decimals: %j', (value, kind, mode, decimals, result) => {
    expect(fixDecimalPlaces(value, kind, mode, decimals)).toBe(result);
  });
});
