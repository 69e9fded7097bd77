import type { SandboxApi } from '../api.ts';
import { STATIC_PAGES } from '../data/static-pages.ts';
import { banner } from '../banner.ts';
import { font, styleSheet, webPage } from '../page.ts';
import { clinicPicture } from '../pictures/clinic.ts';
import { packagePicture } from '../pictures/package.ts';
import { portrait } from '../pictures/portrait.ts';
import { enterRoom } from '../rules/held-visits.ts';
import { languageOf } from '../text.ts';

/** Pages and pictures that the provider keeps beside the app. */
export function staticPages(api: SandboxApi): void {
  // Terms, privacy and the like: `/static/tos/en.html`. A page without a file name takes its language from the query.
  api.get('/static/:page/:file', ({ state, params, query, reply }) => {
    const language = languageOf(params['file']?.split('.')[0] || query['lan']);
    const page = STATIC_PAGES[params['page'] ?? '']?.[language];
    if (!page) return reply.callNotFound();
    if (params['page'] === 'room') enterRoom(state, query['appointment']);
    reply.type('text/html; charset=utf-8');
    const [title, content] = page;
    return webPage(language, title, `<main><h1>${title}</h1>${content}</main>`);
  });

  // `/static/slides/video-en.svg`
  api.get('/static/slides/:file', ({ params, reply }) => {
    const [name = '', language] = (params['file'] ?? '').replace('.svg', '').split('-');
    const picture = banner(name, languageOf(language));
    if (!picture) return reply.callNotFound();
    reply.type('image/svg+xml');
    return picture;
  });

  // `/static/portraits/D1.svg`, `/static/clinics/10.svg`, `/static/packages/VITAMINS.svg`
  const folders = { portraits: portrait, clinics: clinicPicture, packages: packagePicture };
  for (const [folder, draw] of Object.entries(folders)) {
    api.get(`/static/${folder}/:file`, ({ params, reply }) => {
      const picture = draw((params['file'] ?? '').replace('.svg', ''));
      if (!picture) return reply.callNotFound();
      reply.type('image/svg+xml').header('cache-control', 'max-age=600');
      return picture;
    });
  }

  api.get('/static/style.css', ({ reply }) => {
    reply.type('text/css');
    return styleSheet();
  });
  api.get('/static/fonts/:file', ({ params, reply }) => {
    // Also for a page in a frame that has no origin.
    reply.type('font/woff2').header('access-control-allow-origin', '*');
    return font(params['file'] ?? '') ?? reply.callNotFound();
  });

  // The sender's own address, as plain text.
  api.get('/static/public-address', ({ reply }) => {
    reply.type('text/plain; charset=utf-8');
    return reply.request.ip;
  });
}
