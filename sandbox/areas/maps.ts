import { readFileSync } from 'node:fs';

import type { SandboxApi } from '../api.ts';
import { escape, webPage } from '../page.ts';

const SCRIPTS = { js: '../data/maps-library.js', 'plan.js': '../data/maps-plan.js' };

/** The online maps and place-search service: its scripts, and the page that shows the way. */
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
}
