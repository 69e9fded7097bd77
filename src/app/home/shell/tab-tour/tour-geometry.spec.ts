import { arrowTo, cutOut } from './tour-geometry';

const box = (left: number, top: number, width = 100, height = 40) => ({
  left,
  top,
  right: left + width,
  bottom: top + height,
});

it('leaves a window of five pixels around the target, in a layer drawn a little beyond its edges', () => {
  expect(cutOut(box(130, 780), box(0, 0, 390, 844))).toBe(
    'polygon(evenodd, 0px 0px, 395px 0px, 395px 849px, 0px 849px, 0px 0px, ' +
      '125px 775px, 125px 825px, 235px 825px, 235px 775px, 125px 775px)',
  );
});

it.each([
  ['from the words down, in a bow', box(280, 780), 'M195 440C195 490 330 710 330 760', 'translate(330 760) rotate(90)'],
  ['up from the words', box(20, 200), 'M195 400C195 350 70 310 70 260', 'translate(70 260) rotate(-90)'],
  ['straight within ten pixels', box(155, 780), 'M195 440C195 440 205 760 205 760', 'translate(205 760) rotate(88)'],
  ['in a bow beyond them', box(156, 780), 'M195 440C195 490 206 710 206 760', 'translate(206 760) rotate(90)'],
])('points %s', (_, target, line, head) => {
  expect(arrowTo(target, box(145, 400))).toEqual({ line, head });
});

it.each([460, 340])('draws no arrow to a target at %i, right beside the words', (top) => {
  expect(arrowTo(box(145, top), box(145, 400))).toBeNull();
});
