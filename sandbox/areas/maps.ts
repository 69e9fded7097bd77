import { readFileSync } from 'node:fs';

import { Refusal, type SandboxApi } from '../api.ts';
import { escape, webPage } from '../page.ts';
import { staticMap } from '../static-map.ts';

const SCRIPTS = { js: '../data/maps-library.js', 'plan.js': '../data/maps-plan.js' };

/** The online maps and place-search service: its scripts, the page that shows the way, and maps as pictures. */
export function maps(api: SandboxApi): void {
  for (const [name, file] of Object.entries(SCRIPTS))
    api.get(`/maps/api/${name}`, ({ reply }) => {
      reply.type('text/javascript; charset=utf-8');
      return readFileSync(new URL(file, import.meta.url), 'utf8');
    });

  api.get('/maps/dir/', ({ query, reply }) => {
    reply.type('text/html; charset=utf-8');
    const [from, to] = [query['origin'], query['destination']].map((point) => escape(point ?? ''));
    return webPage('en', 'Directions', `<main><h1>Directions</h1><p>From ${from}</p><p>To ${to}</p></main>`);
  });

  api.get('/maps/static', ({ state, query, reply }) => {
    const [lat, lng] = numbersIn(query['center'], ',');
    const [width, height] = numbersIn(query['size'], 'x');
    const zoom = Number(query['zoom']);
    if (lat === undefined || lng === undefined || !width || !height || !zoom) {
      throw new Refusal(400, 'NO_PLACE', { en: 'There is no such place.', ar: 'لا يوجد مكان كهذا.' });
    }
    reply.type('image/svg+xml');
    return staticMap({ center: { lat, lng }, zoom, width, height }, state.language);
  });
}

/** Nothing unless all are numbers. */
function numbersIn(text = '', sign: string): number[] {
  const numbers = text.split(sign).map((part) => (part.trim() ? Number(part) : NaN));
  return numbers.every(Number.isFinite) ? numbers : [];
}
