/** The doctors' portraits: one drawing for the arch frame, and what each of them wears. */

const SKINS = {
  fair: { face: '#f6d8bf', shade: '#e5bb9b', lips: '#b25a48' },
  light: { face: '#efc7a4', shade: '#ddaf89', lips: '#a2523f' },
  tan: { face: '#d9a47c', shade: '#c58d64', lips: '#8c4a3b' },
  brown: { face: '#b97f56', shade: '#a26a44', lips: '#6b3226' },
  dark: { face: '#96613f', shade: '#7e4e31', lips: '#4d2119' },
};

const INK = '#2a211d';
const BROWN = '#5a3825';
const CHESTNUT = '#8a4b2b';
const GREY = '#8d8783';
const WHITE = '#ffffff';
const SAND = '#f6e3cd';
const MIST = '#cfe7e6';
const LILAC = '#dcdef2';
const SAGE = '#d9ebd9';
const TEAL = '#0b5f64';
const CLAY = '#b9653f';
const INDIGO = '#474e9c';
const GREEN = '#1c7040';
const PLUM = '#6f2c90';

const fill = (colour: string, path: string) => `<path fill="${colour}" d="${path}"/>`;
const line = (colour: string, width: number, path: string, opacity = 1) =>
  `<path fill="none" stroke="${colour}" stroke-width="${width}" stroke-opacity="${opacity}" d="${path}"/>`;
const shadow = (path: string) => `<path fill-opacity=".16" d="${path}"/>`;

const FACE = 'M25.5 36c0-10 5.5-15 14.5-15s14.5 5 14.5 15v6c0 11-6 20-14.5 20s-14.5-9-14.5-20z';
const SLIM_FACE = 'M26.5 38c0-10 5-15.5 13.5-15.5S53.5 28 53.5 38c0 11.5-5.5 20.5-13.5 20.5S26.5 49.5 26.5 38';

/** `back` lies behind the shoulders, `front` over the face. */
const HAIR = {
  short: {
    front:
      'M24.8 40c-2.6-14 3.5-23.5 16-23.5 11.5 0 17 8.5 14.4 23.5-.9-4-2.4-7.2-4.4-9.8-5.8 1.5-15.5 1.3-20.6-1.2-2.6 2.5-4.4 6-5.4 11',
  },
  parted: {
    front: 'M24.8 40c-3-11-1-18 5-20 4-6 16-7 22-1 5 4 5.5 12 3.4 21-1-5-2-8-4-11-6 1-13-1-17.5-4-5 3-7.5 8-8.9 15',
  },
  curly: {
    front:
      'M25 39a5 5 0 0 1-2-8 5 5 0 0 1 3-8 5.5 5.5 0 0 1 7-5.5 6 6 0 0 1 10-1.5 6 6 0 0 1 9 4 5.5 5.5 0 0 1 5 9 6 6 0 0 1-2 10c-1-4-2-7-4-10-7-2-15-2-22 0-2 3-3 6-4 10',
  },
  bald: { front: 'M24.8 40c-1.5-6-.5-11 3.2-14.5 1 5 .2 10-3.2 14.5m30.4 0c1.5-6 .5-11-3.2-14.5-1 5-.2 10 3.2 14.5' },
  long: {
    back: 'M40 15c-13 0-19 10-19 24 0 12-1 22-4 32 6 6 40 6 46 0-3-10-4-20-4-32 0-14-6-24-19-24',
    front: 'M25 43c-3-16 4-25 15-25s18 9 15 25c-2-8-6-13-11-16-4 6-12 8-17 9z',
  },
  bob: {
    back: 'M40 15c-13 0-19.5 10-19.5 24 0 8-1 13 1 18 3 5 34 5 37 0 2-5 1-10 1-18 0-14-6.5-24-19.5-24',
    front: 'M25 42c-3-16 4-24 15-24s18 8 15 24l-3-11c-8 1.5-16 1-23-1.5z',
  },
  bun: {
    back: 'M40 8a8 7 0 1 0 0 14 8 7 0 1 0 0-14',
    front: 'M25.8 41c-3-15 3.2-23.5 14.2-23.5S57.2 26 54.2 41C52 34 46 31 40 25.5 34 31 28 34 25.8 41',
  },
};

const MOUSTACHE = 'M33 49.5c1.5-3.5 4.5-4 7-3 2.5-1 5.5-.5 7 3-2.5-.2-4.5-.3-7-.8-2.5.5-4.5.6-7 .8';
const BEARDS = {
  full: 'M25.5 41c1 3 3 5.5 5.5 5.5 3 0 5.5-1.2 9-1.2s6 1.2 9 1.2c2.5 0 4.5-2.5 5.5-5.5v2c0 12-6.2 20.5-14.5 20.5S25.5 55 25.5 43z',
  trimmed: `M25.5 40c1.5 8 4 13 8 15 4 1.5 9 1.5 13 0 4-2 6.5-7 8-15v3c0 11.5-6.2 19.8-14.5 19.8S25.5 54.5 25.5 43z${MOUSTACHE}`,
  goatee: `M31.8 50c1-2 2-2 2.4-.5-.2 4.5 2 6.5 5.8 6.5s6-2 5.8-6.5c.4-1.5 1.4-1.5 2.4.5 1 7-2 13-8.2 13s-9.2-6-8.2-13${MOUSTACHE}`,
  moustache: MOUSTACHE,
};

const GLASSES = {
  round:
    'M34 35.6a4.1 4.1 0 1 0 0 8.2 4.1 4.1 0 1 0 0-8.2m12 0a4.1 4.1 0 1 0 0 8.2 4.1 4.1 0 1 0 0-8.2M38.1 39q1.9-1.2 3.8 0m-12 0-3-1m23.2 1 3-1',
  square:
    'M29.3 36.8h9v4q0 2.5-2.5 2.5h-4q-2.5 0-2.5-2.5zm12.4 0h9v4q0 2.5-2.5 2.5h-4q-2.5 0-2.5-2.5zm-3.4 1.7h3.4m-12.4-.3-2.6-.6m24 .6 2.6-.6',
};

interface Look {
  ground: string;
  skin: keyof typeof SKINS;
  head: keyof typeof HAIR | 'scarf' | 'ghutra';
  /** Of the hair, or of the cloth that covers it. */
  colour: string;
  shirt?: string;
  beard?: keyof typeof BEARDS;
  glasses?: keyof typeof GLASSES;
}

const LOOKS: Record<string, Look> = {
  D1: { ground: SAND, skin: 'light', head: 'scarf', colour: '#8c4a3b', glasses: 'round' },
  D2: { ground: MIST, skin: 'light', head: 'short', colour: GREY, shirt: CLAY, beard: 'full', glasses: 'round' },
  D3: { ground: LILAC, skin: 'light', head: 'parted', colour: INK, shirt: INDIGO, beard: 'goatee' },
  D4: { ground: MIST, skin: 'tan', head: 'scarf', colour: INDIGO },
  D5: { ground: SAND, skin: 'tan', head: 'short', colour: INK, shirt: TEAL, beard: 'full' },
  D6: { ground: SAGE, skin: 'fair', head: 'scarf', colour: '#d98a5f' },
  D7: { ground: LILAC, skin: 'light', head: 'scarf', colour: '#2f8488' },
  D8: { ground: SAGE, skin: 'fair', head: 'curly', colour: BROWN, shirt: TEAL, glasses: 'square' },
  D9: { ground: SAND, skin: 'brown', head: 'long', colour: INK, shirt: PLUM },
  D10: { ground: MIST, skin: 'tan', head: 'ghutra', colour: WHITE, beard: 'goatee' },
  D11: { ground: SAND, skin: 'dark', head: 'curly', colour: INK, shirt: GREEN, beard: 'trimmed' },
  D12: { ground: SAND, skin: 'tan', head: 'scarf', colour: '#38403f', glasses: 'square' },
  D13: { ground: MIST, skin: 'light', head: 'scarf', colour: '#7d4a8f', glasses: 'square' },
  D14: { ground: SAGE, skin: 'fair', head: 'bob', colour: CHESTNUT, shirt: INDIGO },
  D15: { ground: LILAC, skin: 'dark', head: 'scarf', colour: '#e0a63f' },
  D16: {
    ground: SAND,
    skin: 'brown',
    head: 'bald',
    colour: GREY,
    shirt: INDIGO,
    beard: 'moustache',
    glasses: 'square',
  },
  D17: { ground: LILAC, skin: 'light', head: 'bun', colour: BROWN, shirt: CLAY, glasses: 'round' },
  D18: { ground: SAGE, skin: 'brown', head: 'parted', colour: INK, shirt: CLAY, beard: 'trimmed', glasses: 'round' },
  D19: { ground: SAND, skin: 'brown', head: 'scarf', colour: '#5f9470' },
  D20: { ground: MIST, skin: 'fair', head: 'parted', colour: CHESTNUT, shirt: GREEN },
  E1: { ground: LILAC, skin: 'tan', head: 'short', colour: INK, shirt: CLAY, beard: 'trimmed' },
  E2: { ground: SAGE, skin: 'light', head: 'scarf', colour: '#b9653f', glasses: 'round' },
  E3: { ground: SAND, skin: 'dark', head: 'short', colour: INK, shirt: INDIGO },
  X1: { ground: SAND, skin: 'light', head: 'scarf', colour: '#4f6f9c' },
  X2: { ground: SAND, skin: 'fair', head: 'curly', colour: CHESTNUT, shirt: TEAL, glasses: 'round' },
};

export function portrait(resourceId: string): string | undefined {
  if (!Object.hasOwn(LOOKS, resourceId)) return undefined;
  const look = LOOKS[resourceId];
  const figure =
    look.head === 'scarf' ? inScarf(look) : look.head === 'ghutra' ? inGhutra(look) : bare(look, HAIR[look.head]);
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 96" stroke-linecap="round" stroke-linejoin="round">${fill(look.ground, 'M0 0h80v96H0z')}${figure.join('')}</svg>`;
}

function bare(look: Look, { back, front }: { back?: string; front: string }): string[] {
  const { face, shade } = SKINS[look.skin];
  const ears = 'M25.2 38.3a3.2 3.2 0 1 0 0 6.4zm29.6 0a3.2 3.2 0 1 1 0 6.4z';
  return [
    back ? fill(look.colour, back) : '',
    coat(look.shirt),
    fill(shade, back ? 'M34.5 50h11v21L40 79l-5.5-8z' : `M33 50h14v21l-7 9-7-9z${ears}M25 38.3h30v6.4H25z`),
    fill(face, back ? SLIM_FACE : FACE),
    features(look, look.colour),
    fill(look.colour, front),
  ];
}

function inScarf(look: Look): string[] {
  const drape =
    'M40 14c-15 0-21 11-20.5 25 .4 12-1 20-4.5 28 6 6 14 9 25 9s19-3 25-9c-3.5-8-4.9-16-4.5-28C61 25 55 14 40 14';
  const wrap =
    'M40 14c-14 0-19.5 10.5-19.5 24 0 12 2 21 5 30 4 7 9 10.5 14.5 10.5S50.5 75 54.5 68c3-9 5-18 5-30 0-13.5-5.5-24-19.5-24';
  return [
    fill(look.colour, drape) + shadow(drape),
    coat(look.shirt),
    fill(look.colour, wrap),
    line('#000', 1.4, 'M27.5 56c5 7 20 8 27 1M25.5 64c8 7 21 8 29.5-1', 0.16),
    fill(SKINS[look.skin].face, SLIM_FACE),
    features(look, INK),
  ];
}

function inGhutra(look: Look): string[] {
  const { face, shade } = SKINS[look.skin];
  const cloth =
    'M40 13c-12 0-18 7-19 19-1 14-4 28-8 41 4 3 9 4 14 3-2-14-3-28-.5-42 3-4 8-7 13.5-8 5.5 1 10.5 4 13.5 8 2.5 14 1.5 28-.5 42 5 1 10 0 14-3-4-13-7-27-8-41-1-12-7-19-19-19';
  return [
    fill('#dbe7e6', 'M24 30h32v44H24z'),
    coat(look.shirt),
    fill(shade, 'M33 50h14v20q-7 5-14 0z'),
    fill(face, FACE),
    features(look, INK),
    fill(look.colour, cloth) + line('#a9c4c2', 0.8, cloth),
    line(INK, 2.2, 'M23.5 23q16.5-6.5 33 0M25.5 19.5q14.5-5.5 29 0'),
  ];
}

function coat(shirt = '#eaf6f6'): string {
  return (
    fill(WHITE, 'M2 100c1-20 15-26 28-29h20c13 3 27 9 28 29z') +
    fill(shirt, 'M30.5 70.5 40 90l9.5-19.5z') +
    line('#c9dad9', 1.3, 'm30 71-4.5 8 6 3.2L40 96m10-25 4.5 8-6 3.2L40 96')
  );
}

function features({ skin, beard, glasses }: Look, hair: string): string {
  const { shade, lips } = SKINS[skin];
  return [
    beard ? fill(hair, BEARDS[beard]) : '',
    line(hair, 1.5, `M31.4 ${glasses ? 34.2 : 35.3}q2.6-1.6 5.2-.4m6.8 0q2.6-1.2 5.2.4`),
    line(INK, 2.6, 'M34.2 39.3v.5m11.6-.5v.5'),
    line(shade, 1.3, 'M40 41q1.4 3-.6 3.6'),
    line(beard === 'full' ? '#f3ddcb' : lips, 1.6, `M36 ${beard ? 51.2 : 50}q4 2.8 8 0`),
    glasses ? line(INK, 1, GLASSES[glasses]) : '',
  ].join('');
}
