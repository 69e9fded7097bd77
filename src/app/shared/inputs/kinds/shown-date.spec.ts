import { type DateSettings, pickerStart, shownDate, shownTime } from './shown-date';

const settings: DateSettings = {
  date: null,
  dateMax: '2026-03-31',
  format: null,
  disableDefaultDate: false,
  noFallback: false,
};

describe('what a date field shows', () => {
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 3, 14, 10, 30), toFake: ['Date'] }));

  it.each([
    ['today while empty', '', {}, '14 Apr 2026'],
    ['the last date when today is switched off', '', { disableDefaultDate: true }, '31 Mar 2026'],
    ["the page's own date before that", '', { disableDefaultDate: true, date: '2026-01-02' }, '02 Jan 2026'],
    ['nothing when no date is to be shown', '', { disableDefaultDate: true, noFallback: true }, undefined],
    ['a value in the given format', '05-03-2024', { format: 'DD-MM-YYYY' }, '05 Mar 2024'],
    ['an ISO date', '2024-03-05', {}, '05 Mar 2024'],
    ['its own value written back by a page with another format', '07-04-2024', { format: 'YYYY-MM-DD' }, '07 Apr 2024'],
    ['nothing for a text that is no date', 'soon', {}, undefined],
  ])('is %s', (_, value, changed, text) => {
    expect(shownDate(value, { ...settings, ...changed })?.format('DD MMM YYYY')).toBe(text);
  });

  it('is midnight for an empty time, and the time otherwise', () => {
    expect(shownTime('', settings)?.format('HH:mm')).toBe('00:00');
    expect(shownTime('14:15', settings)?.format('HH:mm')).toBe('14:15');
  });

  it('opens the picker no later than its last date', () => {
    expect(pickerStart(shownDate('', settings), settings.dateMax)).toBe('2026-03-31T00:00:00');
  });
});
