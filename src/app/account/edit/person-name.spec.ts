import { namePattern } from '../../shared/forms/name-pattern';
import { typedName } from './person-name';

describe("a person's name", () => {
  it.each([
    ['en', 'nora  ali', 'Nora  Ali'],
    ['en', 'mcDONALD', 'McDONALD'],
    ['en', "o'neil 3 نورة", 'Oneil  '],
    ['ar', 'نورة ali ٣3۳', 'نورة  '],
    ['fr', "zoé d'arc", "zoé d'arc"],
    ['fr', 'zoe arc', 'Zoe Arc'],
  ])('typed in "%s" as "%s" becomes "%s"', (language, text, kept) => {
    expect(typedName(text, language)).toBe(kept);
  });

  it('is made of letters of any script, spaces and underscores in a profile', () => {
    const names = ['Zoé_van Dam', 'نورة', 'Al-Harbi', 'Nora2'];
    expect(names.filter((name) => namePattern.test(name))).toEqual(['Zoé_van Dam', 'نورة']);
  });
});
