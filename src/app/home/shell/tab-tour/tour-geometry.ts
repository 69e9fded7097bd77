/** In pixels, from the upper left corner of the tour's own layer. */
export interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** Between the target and the edge of its window. */
const MARGIN = 5;
/** Between the target and the arrow's head. */
const DISTANCE = 20;
const BEND = 50;
/** A smaller shift sideways leaves the line straight. */
const STRAIGHT = 10;

const middle = ({ left, right }: Box) => (left + right) / 2;

/** A clip path that leaves out the target. */
export function cutOut(target: Box, layer: Box): string {
  const [left, top] = [target.left - MARGIN, target.top - MARGIN];
  const [right, bottom] = [target.right + MARGIN, target.bottom + MARGIN];
  const [width, height] = [layer.right - layer.left + MARGIN, layer.bottom - layer.top + MARGIN];
  const outline = [
    [0, 0],
    [width, 0],
    [width, height],
    [0, height],
    [0, 0],
  ];
  const hole = [
    [left, top],
    [left, bottom],
    [right, bottom],
    [right, top],
    [left, top],
  ];
  return `polygon(evenodd, ${[...outline, ...hole].map(([x, y]) => `${x}px ${y}px`).join(', ')})`;
}

export interface Arrow {
  line: string;
  /** Moves and turns a head that points to the right. */
  head: string;
}

/** From the words to the target, whichever stands higher; none where there is no room between them. */
export function arrowTo(target: Box, text: Box): Arrow | null {
  const isBelow = text.top < target.top;
  const start = { x: middle(text), y: isBelow ? text.bottom : text.top };
  const end = { x: middle(target), y: isBelow ? target.top - DISTANCE : target.bottom + DISTANCE };
  if (isBelow ? end.y <= start.y : end.y >= start.y) return null;
  const isStraight = Math.abs(start.x - end.x) <= STRAIGHT;
  const bend = isStraight ? 0 : isBelow ? BEND : -BEND;
  const from = isStraight ? start : { x: end.x, y: end.y - bend };
  const angle = (Math.atan2(end.y - from.y, end.x - from.x) * 180) / Math.PI;
  return {
    line: `M${start.x} ${start.y}C${start.x} ${start.y + bend} ${end.x} ${end.y - bend} ${end.x} ${end.y}`,
    head: `translate(${end.x} ${end.y}) rotate(${Math.round(angle)})`,
  };
}
