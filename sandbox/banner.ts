import { readFileSync } from 'node:fs';

import { BANNERS } from './data/static-pages.ts';
import { font } from './page.ts';
import type { Language } from './text.ts';

const ART = new URL('../src/assets/art/', import.meta.url);
const FONTS = { en: 'open-sans-latin-700-normal.woff2', ar: 'tajawal-arabic-700-normal.woff2' };

/** A slide of the home page: a headline, a line and a drawing. A picture can't load fonts, so it carries its own. */
export function banner(name: string, language: Language): string | undefined {
  const slide = BANNERS[name];
  if (!slide) return undefined;
  const [headline, line] = slide[language];
  const arabic = language === 'ar';
  const text = (y: number, size: number, content: string) =>
    `<text x="${arabic ? 330 : 20}" y="${y}" font-size="${size}" direction="${arabic ? 'rtl' : 'ltr'}">${content}</text>`;
  const drawing = readFileSync(new URL(`${slide.art}.svg`, ART), 'utf8').replace(
    '<svg ',
    `<svg x="${arabic ? 12 : 206}" y="58" width="132" height="86" `,
  );
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 350 144">
<style>@font-face{font-family:v;src:url(data:font/woff2;base64,${font(FONTS[language])?.toString('base64')})}text{font-family:v,sans-serif;fill:#14302f}</style>
<path fill="${slide.ground}" d="M0 0h350v144H0z"/>${drawing}${text(44, 21, headline)}${text(70, 14, line)}</svg>`;
}
