import { namePattern } from '../../shared/forms/name-pattern';
import { typedName } from './person-name';

describe("a person's name", () => {
  it.each([
    ['en', 'nora  ali', 'Nora  Ali'],
    ['en', 'mcDONALD', 'McDONALD'],
    ['en', "o'neil 3 نورة", 'Oneil  '],
    ['en', 'josé', 'Jose'],
    ['ar', 'نورة ali é ٣3۳', 'نورة   '],
    ['fr', "zoé d'arc", "zoé d'arc"],
    ['fr', 'zoe arc', 'Zoe Arc'],
  ])('typed in "%s" as "%s" becomes "%s"', (language, text, kept) => {
    expect(typedName(text, language, '')).toBe(kept);
  });

  it.each([
    ['en', 'Nora Al-Harbi', 'Nora S2 Al-Harbi', 'Nora S Al-Harbi'],
    ['en', 'نورة', 'نورة 2', 'نورة '],
    ['ar', 'Nora Ali', 'Nora Al', 'Nora Al'],
  ])('in "%s" loses nothing of the saved "%s"', (language, saved, text, kept) => {
    expect(typedName(text, language, saved)).toBe(kept);
  });

  it('is made of letters of any script, spaces and underscores in a profile', () => {
    const names = ['Zoé_van Dam', 'نورة', 'Al-Harbi', 'Nora2'];
    expect(names.filter((name) => namePattern.test(name))).toEqual(['Zoé_van Dam', 'نورة']);
  });
});
