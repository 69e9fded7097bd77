import { readFileSync } from 'node:fs';

/**
 * A thing from the check-up before an arch. Lists crop the picture to a square or a band, so all that matters stands in
 * the middle.
 */

const INK = '#0b5f64';
const APRICOT = '#f3b684';
const TEAL = { ground: '#d5eaea', back: '#a2cfce', arch: '#fff' };
const SAND = { ground: '#f6e3cd', back: '#eccfae', arch: '#fff' };
const LILAC = { ground: '#dcdef2', back: '#bfc3e6', arch: '#fff' };
const LEAF = { ground: '#dcefdd', back: '#b5d9bb', arch: '#fff' };

/** Numbers are those of the app's icons of specialities. */
const SCENES: Record<string, [colours: typeof TEAL, motif: number | string]> = {
  FULLCHECK: [TEAL, 7],
  BLOODPANEL: [SAND, 26],
  HEARTCHECK: [LILAC, 1],
  VITAMINS: [
    LEAF,
    '<circle cx="12" cy="12" r="4.25"/><path d="M12 2.75v2m0 14.5v2M2.75 12h2m14.5 0h2M5.46 5.46l1.42 1.42m10.24 10.24 1.42 1.42m0-13.08-1.42 1.42M6.88 17.12l-1.42 1.42"/>',
  ],
  WOMANCHECK: [SAND, '<circle cx="12" cy="8.25" r="5.25"/><path d="M12 13.5v7.75M8.75 18h6.5"/>'],
  WEIGHT: [LEAF, 20],
  TRAVEL: [LILAC, 37],
  CHECKUP: [TEAL, 7],
  HOMEPKG: [SAND, 39],
  GENERAL: [TEAL, 7],
  HEART: [LILAC, 1],
  WOMEN: [SAND, '<circle cx="12" cy="8.25" r="5.25"/><path d="M12 13.5v7.75M8.75 18h6.5"/>'],
};
const OFFER = '-PROMO';
const PERCENT = `<g transform="translate(610 140)"><circle fill="#b23a26" r="56"/><path stroke="#fff" stroke-width="10" stroke-linecap="round" d="m-20 22 40-44"/><circle fill="#fff" cx="-18" cy="-17" r="10"/><circle fill="#fff" cx="18" cy="17" r="10"/></g>`;

export function packagePicture(name: string): string | undefined {
  const scene = name.replace(OFFER, '');
  if (!Object.hasOwn(SCENES, scene)) return undefined;
  const [{ ground, back, arch }, motif] = SCENES[scene];
  const drawing = typeof motif === 'number' ? icon(motif) : motif;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 960 480">
<path fill="${ground}" d="M0 0h960v480H0z"/>${house(back, 250, 230, 210)}${house(back, 710, 230, 210)}
${house(arch, 480, 330, 60)}<circle fill="${APRICOT}" cx="545" cy="330" r="64"/>
<g transform="translate(366 150) scale(9.5)" fill="none" stroke="${INK}" stroke-width="1.3" stroke-linecap="round" stroke-linejoin="round">${drawing}</g>${name.endsWith(OFFER) ? PERCENT : ''}</svg>`;
}

function house(colour: string, middle: number, width: number, top: number): string {
  return `<path fill="${colour}" d="M${middle - width / 2} 480V${top + width / 2}a1 1 0 0 1 ${width} 0V480z"/>`;
}

function icon(number: number): string {
  const file = readFileSync(new URL(`../../src/assets/icon/speciality/${number}.svg`, import.meta.url), 'utf8');
  return file.replace(/<\/?svg[^>]*>/g, '');
}
