import { stepDown, stepUp } from './counter-steps';

const range = { step: 100, min: 0, max: 600 };

it.each([
  [stepUp, 250, range, 300],
  [stepDown, 250, range, 200],
  [stepUp, 300, range, 400],
  [stepUp, 580, range, 600],
  [stepUp, 600, range, null],
  [stepDown, 0, range, null],
  [stepDown, 100, { ...range, min: 50 }, 0],
])('%o from %d goes to the next multiple within %o', (move, from, within, to) => {
  expect(move(from, within)).toBe(to);
});
