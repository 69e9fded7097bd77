import { checkTimeExpiry, getMoment, inLanguage, instantIn, wallTimeIn } from './dates';

describe('dates', () => {
  it('speak English unless asked otherwise, with Latin digits', () => {
    const date = getMoment('2024-03-05 18:30', 'YYYY-MM-DD HH:mm');
    expect(date.format('ddd, DD MMM YYYY hh:mm a')).toBe('Tue, 05 Mar 2024 06:30 pm');
    expect(inLanguage(date, 'ar').format('D MMMM')).toBe('٥ مارس');
    expect(inLanguage(date, 'en').format('D MMMM, hh:mm a')).toBe('5 March, 06:30 PM');
    expect(date.format('D MMMM')).toBe('5 March');
  });

  it('give an Arabic weekday its article beside a date', () => {
    const date = inLanguage(getMoment('2024-03-05'), 'ar');
    expect(['ddd', 'ddd, D MMM'].map((format) => date.format(format))).toEqual(['ثلاثاء', 'الثلاثاء، ٥ مارس']);
  });

  it.each([
    ['2024-03-0510:30', 'YYYY-MM-DD HH:mm', '10:30 am'],
    ['2024-03-05 18:30:00', 'YYYY-MM-DD hh:mm:ss', '06:30 pm'],
  ])('read %s by %s', (text, format, shown) => {
    expect(getMoment(text, format).format('hh:mm a')).toBe(shown);
  });

  it.each([
    ['05/04/2027', '2027-04-05 00:00'],
    ['25-4-2027 14:30', '2027-04-25 14:30'],
    ['25.04.2027 02:30 PM', '2027-04-25 14:30'],
    ['2027/04/25', '2027-04-25 00:00'],
  ])('read %s as people here write it', (text, time) => {
    for (const format of [undefined, 'YYYY-MM-DD HH:mm'])
      expect(getMoment(text, format).format('YYYY-MM-DD HH:mm')).toBe(time);
  });

  it('keep the clock reading of a wall time and the instant of an instant', () => {
    const wall = wallTimeIn('Asia/Riyadh', '2026-03-29 01:00', 'YYYY-MM-DD HH:mm');
    expect(wall.format()).toBe('2026-03-29T01:00:00+03:00');
    expect(wall.toISOString()).toBe('2026-03-28T22:00:00.000Z');
    expect(instantIn('Asia/Riyadh', '2026-03-28T22:00:00Z').format('DD HH:mm')).toBe('29 01:00');
  });

  it('take the device zone for a zone that nobody knows', () => {
    expect(wallTimeIn('Arabia/Riyadh', '2026-03-29 01:00').isSame(getMoment('2026-03-29 01:00'))).toBe(true);
  });

  it('know what lies ahead', () => {
    expect(checkTimeExpiry(getMoment().add(1, 'minute'))).toBe(true);
    expect(checkTimeExpiry(getMoment().subtract(1, 'minute'))).toBe(false);
  });
});
