import { existsSync } from 'node:fs';
import { environment } from '../environment';
import { COUNTRY_LIST } from './countries';
import * as homeCards from './home-cards';
import * as icons from './icons';
import * as mainTabs from './main-tabs';
import * as options from './options';
import * as slides from './slides';

it('every picture that the constants name is there', () => {
  const tables = JSON.stringify([homeCards, icons, mainTabs, options, slides]);
  const pictures = [...new Set(tables.match(/assets\/[^"]+\.\w+/g))];
  expect(pictures.length).toBeGreaterThan(50);
  expect(pictures.filter((path) => !existsSync(`src/${path}`))).toEqual([]);
});

describe('COUNTRY_LIST', () => {
  it('has each country once, with its flag', () => {
    const codes = COUNTRY_LIST.map(([, isoCode]) => isoCode);
    expect(new Set(codes).size).toBe(codes.length);
    const flag = (code: string) => `node_modules/country-flag-icons/3x2/${code.toUpperCase()}.svg`;
    expect(codes.filter((code) => !existsSync(flag(code)))).toEqual([]);
  });

  it.each([
    [environment.COUNTRY_CODE, 'Saudi Arabia'],
    ['44', 'United Kingdom'],
    ['1', 'United States'],
    ['7', 'Russia'],
  ])('finds by +%s first %s', (code, name) => {
    expect(COUNTRY_LIST.find(([, , dialCode]) => dialCode === code)?.[0]).toBe(name);
  });
});
