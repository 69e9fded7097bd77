import { SecurityContext } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { LanguageService } from '../language/language.service';
import { Facilities } from '../master/facilities';
import { SessionStore } from '../session/session.store';
import { ProviderSettings } from '../settings/provider-settings';
import { takeClickAction } from './terms-links';
import { TranslatePipe } from './translate.pipe';

const LABELS = {
  'TABS#HOME': 'Start',
  'TABS#ACCOUNT': '',
  timezone_facility: 'Facility time',
  timezone_facility_F1: 'Riyadh time',
  twice: '%a% and %a%, %b%',
  way: '%n% minutes to %place%',
  agree: 'Read <b>our</b> %tc%terms%tc% & %pp%privacy%pp%',
};
const names = (en: string, ar: string) => [
  { locale: 'ar', name: ar },
  { locale: 'en', name: en },
];

describe('TranslatePipe', () => {
  let language: string;
  let person: string | null;
  let pipe: TranslatePipe;

  beforeEach(() => {
    language = 'en';
    person = 'Noura Al Harbi';
    TestBed.configureTestingModule({
      providers: [
        {
          provide: LanguageService,
          useValue: {
            getCurrentLanguage: () => language,
            getLangLables: () => [{ locale: 'en', labels: LABELS }],
            getNumeralFormat: () => (language === 'ar' ? 'ar-SA' : null),
          },
        },
        { provide: SessionStore, useValue: { getPersonName: () => person } },
        {
          provide: ProviderSettings,
          useValue: { getRelationship: () => [{ code: 'SON', value: names('Son', 'ابن') }] },
        },
        {
          provide: Facilities,
          useValue: {
            getAnyFacility: (id: string) =>
              id === 'F1' ? { facilityId: id, facilityName: names('Olaya', 'العليا') } : undefined,
          },
        },
      ],
    });
    pipe = TestBed.inject(TranslatePipe);
  });

  it.each([
    ["the server's text", 'TABS#HOME', 'Start'],
    ['the built-in text for an empty one', 'TABS#ACCOUNT', 'Account'],
    ['the built-in text for a missing one', 'ERRORMODAL#OOPS#SUBHEADER#MSG', 'Something went wrong please try again'],
    ['the key, for it is exact', 'errormodal#oops#subheader#msg', 'errormodal#oops#subheader#msg'],
    ['the key for an empty built-in text', 'ERRORMODAL#HEADER#TITLE#OOPS', 'ERRORMODAL#HEADER#TITLE#OOPS'],
    ['a blank', 'APPT#MOBILE#TITLE#EXPRESS#SERVICE#TIME', ' '],
    ['an older Arabic text', 'frm_male_opt', 'ذكر'],
    ['the key for a name that every record has', 'constructor', 'constructor'],
  ])('shows %s', (_what, key, text) => {
    expect(pipe.transform(key)).toBe(text);
  });

  it('shows built-in texts while the language has no server table, and the English one rather than a key', () => {
    language = 'ar';
    expect(pipe.transform('TABS#HOME')).toBe('Home');
    expect(pipe.transform('timezone_facility')).toBe('Facility time');
  });

  it('fills the first place of each parameter with the value as typed', () => {
    const fill = (parameters: Record<string, unknown>) => pipe.transform('twice', parameters);
    expect(fill({ a: 'A$&B', other: 1 })).toBe('A$&B and %a%, %b%');
    expect(fill({ a: 1, b: null })).toBe('1 and %a%, ');
    expect(pipe.transform('twice')).toBe('%a% and %a%, %b%');
  });

  it('counts its own nouns in the digits of the language, and leaves a name or an address as it is', () => {
    const parameters = { n: 1, place: '1 Hours Street' };
    expect(pipe.transform('way', parameters)).toBe('1 minute to 1 Hours Street');
    language = 'ar';
    const given = { n: 12, place: '1 Hours Street' };
    expect(pipe.transform('way', given)).toBe('١٢ minutes to 1 Hours Street');
  });

  it("prefers a facility's own name of its time zone", () => {
    expect(pipe.transform('timezone_facility', '', '', 'F1')).toBe('Riyadh time');
    expect(pipe.transform('timezone_facility', '', '', 'F2')).toBe('Facility time');
  });

  const blankEnglish = [
    { locale: 'ar', name: 'العليا' },
    { locale: 'en', name: ' ' },
  ];
  it.each<[value: unknown, mode: string, extra: string | number | null, result: unknown]>([
    [null, 'LABELS', null, '-'],
    [NaN, 'CURRENCY', null, '-'],
    ['F1', 'FACNAME', null, 'Olaya'],
    ['F2', 'FACNAME', 'Clinic', 'Clinic'],
    ['F2', 'FACNAME', null, 'F2'],
    [blankEnglish, 'LANGARRAY', 'name', '-'],
    [blankEnglish, 'LOCALE', 'name', 'العليا'],
    [{ names: names('Olaya', '') }, 'LANGARRAY', 'name', 'Olaya'],
    ['plain', 'LOCALE', 'name', 'plain'],
    [[], 'LOCALE', 'name', ''],
    [{ tue: 'true', sun: 'true', fri: 'false', sat: true }, 'WORKINGDAYS', null, 'Sun, Tue'],
    ['M', 'GENDER', null, 'PAT_REGISTRATION#FORM#GENDER_OPT#MALE'],
    ['U', 'GENDER', null, ''],
    ['SON', 'RELATIONSHIP', null, 'Son'],
    ['AUNT', 'RELATIONSHIP', null, 'AUNT'],
    [1234.5678, 'NUMBERS', null, '1,234.568'],
    [1, 'COUNTED', 'MINUTES', '1 minute'],
    [2.34567, 'ROUNDOFF', 3, '2.345'],
    [2.34567, 'ROUNDOFF', -1, 2.34567],
    [0, 'ROUNDOFF', 2, 0],
    [0, 'TIME', null, '00:00'],
    [59, 'TIME', null, '00:59'],
    [90, 'TIME', null, '01:30'],
    ['same', 'NOSUCHMODE', null, 'same'],
  ])('%j in mode %s (%j) gives %j', (value, mode, extra, result) => {
    expect(pipe.transform(value, mode, extra, null, '-')).toEqual(result);
  });

  it("writes numbers in the language's digits", () => {
    language = 'ar';
    expect(pipe.transform(1234.5, 'CURRENCY')).toBe('١٬٢٣٤٫٥');
  });

  it('greets the person, else the guest', () => {
    expect(pipe.transform('DEFAULT#MOBILE#USER#USERNAME', 'WELCOMEPERSONNAME')).toBe('Welcome Noura Al Harbi');
    person = null;
    expect(pipe.transform('DEFAULT#MOBILE#USER#USERNAME', 'PERSONNAME')).toBe('Guest');
  });

  it('turns marked stretches into links and nothing else into markup', () => {
    const host = document.createElement('p');
    host.innerHTML =
      TestBed.inject(DomSanitizer).sanitize(SecurityContext.HTML, pipe.transform('agree', 'TERMSPRIVACY')) ?? '';
    expect(host.textContent).toBe('Read <b>our</b> terms & privacy');
    expect(host.querySelector('b')).toBeNull();

    const page = vi.fn();
    const heard: unknown[] = [];
    const parent = document.createElement('div');
    parent.append(host);
    parent.addEventListener('click', page);
    host.addEventListener('click', (event) => heard.push(takeClickAction(event)));
    host.querySelectorAll<HTMLElement>('.terms-link').forEach((link) => link.click());
    expect(heard).toEqual(['TERMS', 'PRIVACY']);
    expect(page).not.toHaveBeenCalled();
    host.click();
    expect(heard.at(-1)).toBeUndefined();
  });
});
