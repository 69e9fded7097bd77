import { readFileSync } from 'node:fs';
import { runInNewContext } from 'node:vm';

import { PIN, Plan, STYLE } from './data/maps-plan.js';
import type { Language } from './text.ts';

const LIBRARY = new URL('data/maps-library.js', import.meta.url);

export interface MapPicture {
  center: { lat: number; lng: number };
  zoom: number;
  width: number;
  height: number;
}

/** The streets that the maps library draws in a browser, as a picture with a pin in its middle. */
export function staticMap({ center, zoom, width, height }: MapPicture, language: Language): string {
  // As much of a browser as the library asks for before it shows a map.
  const page = { documentElement: { lang: language }, currentScript: { src: 'http://localhost/' } };
  const browser = { document: page, URL, google: { maps: { grid: {} as { project(point: object): number[] } } } };
  runInNewContext(readFileSync(LIBRARY, 'utf8'), browser);
  const { grid } = browser.google.maps;
  const plan = Object.create(Plan.prototype);
  Object.assign(plan, { grid, zoom, centre: grid.project(center), size: { width, height } });
  const pin = PIN.replace('<svg', `<svg x="${width / 2 - 22}" y="${height / 2 - 50}" width="44" height="52"`);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" font-family="sans-serif">
    <style>${STYLE}</style><rect width="100%" height="100%" fill="#eef2ee"/>
    <g class="plan">${plan.streets(width, height)}</g><g color="#b23a26">${pin}</g></svg>`;
}
