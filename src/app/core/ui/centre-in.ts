/** Scrolls the strip alone. Its `scrollIntoView` would also move a page that is sliding in. */
export function centreIn(strip: Element, chosen: Element | null): void {
  if (chosen) strip.scrollLeft += middleOf(chosen) - middleOf(strip);
}

/** Scrolls the element's page to it, and no page that is sliding in. */
export async function centreOnPage(element: Element): Promise<void> {
  const page = await element.closest('ion-content')?.getScrollElement();
  const middle = ({ top, height }: DOMRect) => top + height / 2;
  if (page) page.scrollTop += middle(element.getBoundingClientRect()) - middle(page.getBoundingClientRect());
}

function middleOf(element: Element): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
