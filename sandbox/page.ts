import { readFileSync } from 'node:fs';

import type { Language } from './text.ts';

const THEME = new URL('../src/theme/', import.meta.url);

/** The app's own look for pages outside the app. */
export function styleSheet(): string {
  const files = ['tokens.css', 'fonts.css', 'base.css'].map((name) => new URL(name, THEME));
  return [...files, new URL('data/pages.css', import.meta.url)].map((file) => readFileSync(file, 'utf8')).join('\n');
}

/** Undefined for a name that is no font of the theme. */
export function font(name: string): Buffer | undefined {
  return /^[a-z0-9-]+\.woff2$/.test(name) ? readFileSync(new URL(`fonts/${name}`, THEME)) : undefined;
}

/** The parts are markup already: texts that people write go through `escape`. */
export function webPage(language: Language, title: string, content: string): string {
  return `<!doctype html>
<html lang="${language}" dir="${language === 'ar' ? 'rtl' : 'ltr'}">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover">
    <title>${title}</title>
    <link rel="icon" href="data:,">
    <link rel="stylesheet" href="/static/style.css">
  </head>
  <body>${content}</body>
</html>`;
}

export function escape(text: string): string {
  return text.replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`);
}
