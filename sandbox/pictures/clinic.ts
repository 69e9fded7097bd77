/** Each clinic's house under its own sky. Lists crop the picture to a square, so what tells it apart stands in the middle. */

const TEAL = '#0b5f64';
const CREAM = '#fbf4ea';
const APRICOT = '#f3b684';

const fill = (colour: string, path: string) => `<path fill="${colour}" d="${path}"/>`;
const disc = (colour: string, x: number, y: number, radius: number) =>
  `<circle fill="${colour}" cx="${x}" cy="${y}" r="${radius}"/>`;
const arch = (colour: string, middle: number, width: number, top: number, foot = 480) =>
  fill(colour, `M${middle - width / 2} ${foot}V${top + width / 2}a1 1 0 0 1 ${width} 0V${foot}z`);
const windows = (colour: string, middles: number[], top: number) =>
  middles.map((middle) => arch(colour, middle, 44, top, top + 70)).join('');
const sign = (colour: string, y: number) =>
  disc('#fff', 480, y, 50) + fill(colour, `M468 ${y - 31}h24v19h19v24h-19v19h-24v-19h-19v-24h19z`);
const palm = (x: number, top: number) =>
  `<path fill="none" stroke="#b9653f" stroke-width="14" d="M${x} 480q-14-120 0-${480 - top}"/>` +
  [-165, -125, -85, -45, -5]
    .map(
      (turn) =>
        `<path fill="#1c7040" transform="translate(${x} ${top}) rotate(${turn})" d="M0 0q52-38 100 10Q50 6 0 0"/>`,
    )
    .join('');
const cedar = (x: number) => fill('#1c7040', `M${x} 250l44 90h-22l44 76h-26l36 64H${x - 76}l36-64h-26l44-76h-22z`);

const SCENES: Record<string, { sky: string; ground: string; paint: string; house: string[] }> = {
  '10': {
    sky: '#eaf6f6',
    ground: '#cfe7e6',
    paint: TEAL,
    house: [
      disc(APRICOT, 790, 130, 64),
      arch('#a2cfce', 330, 200, 240) + arch('#a2cfce', 630, 200, 240),
      arch(TEAL, 480, 240, 90) + arch(CREAM, 480, 124, 290) + sign(TEAL, 204),
      palm(270, 220) + palm(700, 250),
    ],
  },
  '20': {
    sky: '#fdeedf',
    ground: '#f6e3cd',
    paint: '#b9653f',
    house: [
      disc(APRICOT, 480, 290, 230),
      fill('#d98a5f', 'M170 480V310h620v170z') + windows(CREAM, [225, 300, 660, 735], 350),
      fill('#b9653f', 'M350 480V170h260v310z') + arch(CREAM, 480, 116, 320) + sign('#b9653f', 244),
    ],
  },
  '30': {
    sky: '#e2f1f9',
    ground: '#8fc3dd',
    paint: '#0a5c88',
    house: [
      disc('#b9dcbf', 190, 520, 260) + disc('#9ccba6', 800, 540, 260),
      fill('#fff', 'M290 480V290h380v190z') + windows('#8fc3dd', [350, 610], 340) + arch('#0a5c88', 480, 104, 335),
      fill('#0a5c88', 'M240 300 390 140h180l150 160z') + sign('#0a5c88', 222),
      palm(770, 230),
    ],
  },
  '40': {
    sky: '#ecedf8',
    ground: '#dcdef2',
    paint: '#474e9c',
    house: [
      disc('#fff', 220, 140, 56),
      fill('#474e9c', 'M350 480V70h260v410z') + sign('#474e9c', 140) + windows('#dcdef2', [410, 480, 550], 215),
      arch(CREAM, 480, 110, 335) + cedar(265) + cedar(695),
    ],
  },
};

/** The same three rooms in every house, painted in its colours. */
const VIEWS: Record<string, (ground: string, paint: string) => string[]> = {
  hall: (ground, paint) => [
    [180, 480, 780].map((middle) => arch('#fff', middle, 190, 70, 330)).join(''),
    disc(APRICOT, 780, 190, 46),
    fill(paint, 'M290 480V330a24 24 0 0 1 24-24h332a24 24 0 0 1 24 24v150z') + fill(CREAM, 'M276 292h408v26H276z'),
    sign(paint, 400),
    palm(130, 300),
    [760, 850].map((x) => fill(paint, `M${x - 36} 480v-62a36 36 0 0 1 72 0v62z`)).join(''),
    fill(ground, 'M724 440h162v22H724z'),
  ],
  room: (ground, paint) => [
    arch('#fff', 250, 240, 70, 350) + disc(APRICOT, 290, 210, 44),
    fill(paint, 'M430 480v-92h24v92zM770 480v-92h24v92z') + fill(paint, 'M410 352h410a18 18 0 0 1 0 44H410z'),
    fill(CREAM, 'M420 322h380a16 16 0 0 1 16 30H404a16 16 0 0 1 16-30z') + disc('#fff', 470, 306, 34),
    `<path fill="none" stroke="${paint}" stroke-width="12" d="M640 0v110"/>` +
      fill(paint, 'M570 170a70 70 0 0 1 140 0z'),
    fill(ground, 'M120 480V390h190v90z') + fill(paint, 'M200 425h30v10h-30z'),
  ],
};

/** "10" is the house, "10-hall" and "10-room" are inside. */
export function clinicPicture(name: string): string | undefined {
  const [facilityId, view] = name.split('-');
  if (!Object.hasOwn(SCENES, facilityId) || (view && !Object.hasOwn(VIEWS, view))) return undefined;
  const { sky, ground, paint, house } = SCENES[facilityId];
  const drawing = view ? VIEWS[view](ground, paint) : house;
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 960 540">${fill(sky, 'M0 0h960v540H0z')}${drawing.join('')}${fill(ground, 'M0 478h960v62H0z')}</svg>`;
}
