import type { SandboxApi } from '../api.ts';
import { STATIC_PAGES } from '../data/static-pages.ts';

/** Terms, privacy and the like: `/static/tos/en.html`. */
export function staticPages(api: SandboxApi): void {
  api.get('/static/:page/:file', ({ params, reply }) => {
    const language = params['file'] === 'ar.html' ? 'ar' : 'en';
    const title = STATIC_PAGES[params['page'] ?? '']?.[language];
    if (!title) return reply.code(404).send();
    const direction = language === 'ar' ? 'rtl' : 'ltr';
    reply.type('text/html; charset=utf-8');
    return `<!doctype html><html lang="${language}" dir="${direction}"><meta charset="utf-8"><title>${title}</title><h1>${title}</h1></html>`;
  });
}
