import { answers, field } from '../../../testing/forms';
import { applyToForm } from './recent-values';

it('A recent result that is a day stays that day in the west', () => {
  const utc = process.env['TZ'];
  process.env['TZ'] = 'America/New_York';
  try {
    const section = field('date', 'D');
    applyToForm([{ sections: [section] }], [{ masterCode: 'D', resultText: '2026-03-05T00:00:00Z' }], () => false);
    applyToForm([{ sections: [section] }], [{ masterCode: 'D' }], () => false);
    expect(section.selected).toBe('2026-03-05');
  } finally {
    process.env['TZ'] = utc;
  }
});

it.each([
  [{ resultText: 'B' }, 'B'],
  // Its code.
  [{ resultText: '2' }, 'B'],
  [{ isNumeric: 'Y', resultNum: 2 }, 'B'],
  [{ resultText: 'C' }, undefined],
])('A recent result chooses the answer that it names: %o', (result, chosen) => {
  const answer = answers('A', 'B').map((one, index) => ({ ...one, code: String(index + 1) }));
  const section = field('radio', 'R', { domainControls: { answer } });
  applyToForm([{ sections: [section] }], [{ masterCode: 'R', ...result }], () => false);
  expect(section.selected).toBe(chosen);
});

it('A recent phone number has its plus', () => {
  const section = field('numericInteger', 'PHNO');
  applyToForm(
    [{ sections: [section] }],
    [{ masterCode: 'PHNO', isNumeric: 'Y', resultNum: 966512345678 }],
    () => false,
  );
  expect(section.selected).toBe('+966512345678');
});
