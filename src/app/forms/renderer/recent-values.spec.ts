import { field } from '../../../testing/forms';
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
