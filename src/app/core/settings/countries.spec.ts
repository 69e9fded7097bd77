import { getCountryObj, getDefaultCountryDetailForSignIn } from './countries';

describe('countries', () => {
  it('finds by dial code, or by ISO code alone when it is given', () => {
    expect(getDefaultCountryDetailForSignIn()?.[1]).toBe('sa');
    expect(getCountryObj('1').length).toBeGreaterThan(1);
    expect(getCountryObj('1', 'eg').map(([, iso]) => iso)).toEqual(['eg']);
  });
});
