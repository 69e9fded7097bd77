import { addLocale, readFlags, takeCredentials } from './request-body';

describe('request body', () => {
  it('gives its flags, a list those of its first element', () => {
    expect(readFlags({ skipSecurity: true }).skipSecurity).toBe(true);
    expect(readFlags([{ isToastBlock: true }, { skipSecurity: true }])).toEqual({ isToastBlock: true });
    expect([[], 'text', null].map(readFlags)).toEqual([{}, {}, {}]);
  });

  const form = new FormData();
  it.each([
    ['record', { a: 1 }, { a: 1, locale: 'en' }],
    ['record with a language', { locale: 'ar' }, { locale: 'ar' }],
    ['record with an empty one', { locale: '' }, { locale: 'en' }],
    ['empty record', {}, {}],
    ['list', [{ locale: 'ar' }, { b: 1 }], [{ locale: 'en' }, { b: 1, locale: 'en' }]],
    ['text', 'text', 'text'],
    ['form', form, form],
    ['nothing', null, null],
  ])('names the language: %s', (_case, body, sent) => {
    expect(addLocale(body, 'en')).toEqual(sent);
  });

  it('leaves the caller its own record', () => {
    const body = { a: 1, additionalHeaders: { user_token: 'u' } };
    expect(takeCredentials(body)).toEqual({ body: { a: 1 }, headers: { Authorization: 'BEARER u' } });
    expect(body.additionalHeaders).toBeDefined();
  });
});
