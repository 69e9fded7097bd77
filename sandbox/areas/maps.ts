import { readFileSync } from 'node:fs';

import type { SandboxApi } from '../api.ts';
import { escape, webPage } from '../page.ts';

const LIBRARY = new URL('../data/maps-library.js', import.meta.url);

/** The online maps and place-search service: its script, and the page that shows the way. */
export function maps(api: SandboxApi): void {
  api.get('/maps/api/js', ({ reply }) => {
    reply.type('text/javascript; charset=utf-8');
    return readFileSync(LIBRARY, 'utf8');
  });

  api.get('/maps/dir/', ({ query, reply }) => {
    reply.type('text/html; charset=utf-8');
    const [from, to] = [query['origin'], query['destination']].map((point) => escape(point ?? ''));
    return webPage('en', 'Directions', `<main><h1>Directions</h1><p>From ${from}</p><p>To ${to}</p></main>`);
  });
}
