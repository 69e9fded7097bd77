import type { FormSection } from '../../model/form.types';
import { decideTime, getSelectedDateTime, getSelectedTime } from './calendar';

it.each([
  [0, 30, 0, 'AM'],
  [12, 15, 12, 'PM'],
  [13, 5, 1, 'PM'],
])('The clock at %i:%i reads %i %s, and back', (hour, minute, shown, meridian) => {
  const now = new Date(2026, 0, 5, hour, minute);
  vi.useFakeTimers({ now, toFake: ['Date'] });
  const section: FormSection = { type: 'time', day: 5, month: 'January', year: 2026 };
  decideTime(section);
  expect(section).toMatchObject({ hour: shown, minute, meridian });
  getSelectedTime(section);
  expect(section.selected).toBe(now.toISOString());
  getSelectedDateTime(section);
  expect(section.selected).toBe(now.toISOString());
});
