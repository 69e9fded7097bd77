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

const SCENES: Record<string, { sky: string; ground: string; house: string[] }> = {
  '10': {
    sky: '#eaf6f6',
    ground: '#cfe7e6',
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
    house: [
      disc(APRICOT, 480, 290, 230),
      fill('#d98a5f', 'M170 480V310h620v170z') + windows(CREAM, [225, 300, 660, 735], 350),
      fill('#b9653f', 'M350 480V170h260v310z') + arch(CREAM, 480, 116, 320) + sign('#b9653f', 244),
    ],
  },
  '30': {
    sky: '#e2f1f9',
    ground: '#8fc3dd',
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
    house: [
      disc('#fff', 220, 140, 56),
      fill('#474e9c', 'M350 480V70h260v410z') + sign('#474e9c', 140) + windows('#dcdef2', [410, 480, 550], 215),
      arch(CREAM, 480, 110, 335) + cedar(265) + cedar(695),
    ],
  },
};

export function clinicPicture(facilityId: string): string | undefined {
  if (!Object.hasOwn(SCENES, facilityId)) return undefined;
  const { sky, ground, house } = SCENES[facilityId];
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 960 540">${fill(sky, 'M0 0h960v540H0z')}${house.join('')}${fill(ground, 'M0 478h960v62H0z')}</svg>`;
}
