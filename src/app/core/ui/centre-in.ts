/** Scrolls the strip alone. Its `scrollIntoView` would also move a page that is sliding in. */
export function centreIn(strip: Element, chosen: Element | null): void {
  if (chosen) strip.scrollLeft += middleOf(chosen) - middleOf(strip);
}

function middleOf(element: Element): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
