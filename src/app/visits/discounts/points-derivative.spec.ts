import { fixDecimalPlaces } from '../../core/util/amounts';
import { pointsDerivative } from './points-derivative';

const INFO = { pointsMultiple: 10, minIncrement: 100, maxIncrement: 500, allowedMultiple: 50 };
const VAT = { baseServiceAmount: '100', vatDisplayAmount: '15' };

function derive(points: number | string, vat?: object, info: object = {}, due = 115) {
  const price = { due, vat, fixDecimalPlaces: (n: number) => fixDecimalPlaces(n, 'number', 'T', 2) };
  return pointsDerivative(points, { ...INFO, ...info }, price);
}

describe('what points take off a price', () => {
  it.each<[string, object | undefined, number[]]>([
    ['VAT', VAT, [25, 11.25, 86.25]],
    ['the VAT of another country', { ...VAT, vatDisplayAmount: '5' }, [25, 3.75, 78.75]],
    ['a VAT that was rounded', { baseServiceAmount: '33.33', vatDisplayAmount: '5.00' }, [25, 1.24, 9.57]],
    ['no VAT', { ...VAT, vatDisplayAmount: '0' }, [25, 0, 75]],
    ['no details', undefined, [25, 0, 90]],
    ['details without an amount', { vatDisplayAmount: '15' }, [25, 0, 90]],
  ])('with %s', (_, vat, [amount, vatAmount, balance]) => {
    expect(derive('250', vat)).toMatchObject({ amount, vatAmount, balance });
  });

  it.each<[number | string, object, boolean]>([
    [250, {}, true],
    ['500', {}, true],
    [260, {}, false],
    [260, { allowedMultiple: 0 }, true],
    [50, {}, false],
    [50, { minIncrement: undefined }, true],
    [550, {}, false],
    ['', {}, false],
    [100, { maxIncrement: undefined }, false],
  ])('%j points with %j count: %s', (points, info, valid) => {
    expect(derive(points, VAT, info).valid).toBe(valid);
  });

  it.each<[string, number, object | undefined, number]>([
    ['the whole price', 115, VAT, 500],
    ["an insured patient's share", 23, { baseServiceAmount: '20', vatDisplayAmount: '3' }, 200],
    ['a share without VAT', 23, undefined, 200],
    ['a share that they cover but for some coins', 29.9, { baseServiceAmount: 26, vatDisplayAmount: '3.90' }, 250],
    ['less than they can pay', 5, undefined, 0],
  ])('of %s they pay no more than is due', (_name, due, vat, most) => {
    const counting = [100, 150, 200, 250, 300, 500].filter((points) => derive(points, vat, {}, due).valid);
    expect(counting.at(-1) ?? 0).toBe(most);
    expect(derive(2000, vat, {}, due).balance).toBe(0);
  });
});
