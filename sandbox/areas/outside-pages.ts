import { readFileSync } from 'node:fs';

import type { SandboxApi } from '../api.ts';
import { findFile } from '../files.ts';
import { escape, webPage } from '../page.ts';
import { languageOf } from '../text.ts';

const html = 'text/html; charset=utf-8';
const file = (name: string) => readFileSync(new URL(`../data/files/${name}`, import.meta.url));

/** Other people's sites that the app shows in a frame. */
export function outsidePages(api: SandboxApi): void {
  // The X-ray department's viewer, which needs its script.
  api.get('/static/image-viewer/:file', ({ params, reply }) => {
    const language = languageOf(params['file']?.split('.')[0]);
    const [title, brightness] = { en: ['X-ray pictures', 'Brightness'], ar: ['صور الأشعة', 'السطوع'] }[language];
    reply.type(html);
    const script = `document.querySelector('input').oninput = ({ target }) => {
      document.querySelector('img').style.filter = 'brightness(' + target.value + ')';
    };`;
    return webPage(
      language,
      `${title}`,
      `<main><h1>${title}</h1><img alt="${title}" src="/static/pictures/chest.svg" style="width:100%">
       <label>${brightness} <input type="range" min="0.5" max="2" step="0.1" value="1"></label></main><script>${script}</script>`,
    );
  });

  // The online document viewer: shows a text file by its address.
  api.get('/static/gview', ({ state, query, reply }) => {
    const found = findFile(state, query['url'] ?? '');
    if (!found) return reply.callNotFound();
    reply.type(html);
    return webPage('en', found.name, `<main><pre>${escape(String(found.content()))}</pre></main>`);
  });

  // The public video site's player.
  api.get('/static/video/embed/:id', ({ reply }) => {
    reply.type(html);
    return webPage('en', 'Video', '<video controls src="/static/pictures/sugar.mp4" style="width:100%"></video>');
  });

  api.get('/static/pictures/chest.svg', ({ reply }) => reply.type('image/svg+xml').send(file('xray.svg')));
  api.get('/static/pictures/fingertip.svg', ({ reply }) => reply.type('image/svg+xml').send(FINGERTIP));
  api.get('/static/pictures/sugar.mp4', ({ reply }) => reply.type('video/mp4').send(file('../videos/sugar.mp4')));
}

const FINGERTIP = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240">
  <path fill="#eaf6f6" d="M0 0h240v240H0z"/><path fill="#d9a57c" d="M70 240V90a50 50 0 0 1 100 0v150z"/>
  <path fill="#f6e3cd" d="M88 112V84a32 32 0 0 1 64 0v28a32 24 0 0 1-64 0z"/><path fill="#b23a26" d="M176 92q16 24 0 34-16-10 0-34z"/>
</svg>`;
