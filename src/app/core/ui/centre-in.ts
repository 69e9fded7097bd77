/** As long nothing may have moved before a page counts as built. A busy phone takes a while for each portion. */
const STILL_MS = 300;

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

/**
 * The same for what lies below a list that is built as it comes into view: it stays in the middle until that is done, or
 * until the patient scrolls.
 */
export async function holdOnPage(element: Element): Promise<void> {
  let end = performance.now() + STILL_MS;
  const release = () => (end = 0);
  const takes = ['pointerdown', 'wheel'] as const;
  for (const take of takes) addEventListener(take, release, { capture: true, once: true });
  while (performance.now() < end && element.isConnected) {
    const { top } = element.getBoundingClientRect();
    await centreOnPage(element);
    if (end && Math.abs(element.getBoundingClientRect().top - top) > 1) end = performance.now() + STILL_MS;
    await new Promise(requestAnimationFrame);
  }
  for (const take of takes) removeEventListener(take, release, { capture: true });
}

/** For `scrollIntoView` and its like. */
export function scrollBehavior(): ScrollBehavior {
  return matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth';
}

function middleOf(element: Element): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
