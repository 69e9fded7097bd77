/** For so many frames nothing may have moved before a page counts as built. */
const STILL_FRAMES = 20;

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
  let isTaken = false;
  const release = () => (isTaken = true);
  const takes = ['pointerdown', 'wheel'] as const;
  for (const take of takes) addEventListener(take, release, { capture: true, once: true });
  for (let still = 0; still < STILL_FRAMES && !isTaken && element.isConnected; still++) {
    const { top } = element.getBoundingClientRect();
    await centreOnPage(element);
    if (Math.abs(element.getBoundingClientRect().top - top) > 1 || isPushed(element)) still = 0;
    await new Promise(requestAnimationFrame);
  }
  for (const take of takes) removeEventListener(take, release, { capture: true });
}

/** The end of a list above is in view: on a busy phone its next portion may take many frames. */
function isPushed(element: Element): boolean {
  return Array.from(element.closest('ion-content')?.querySelectorAll('.more-rows') ?? []).some((end) => {
    const { top, bottom } = end.getBoundingClientRect();
    const isAbove = end.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_FOLLOWING;
    return isAbove && bottom > 0 && top < innerHeight;
  });
}

/** For `scrollIntoView` and its like. */
export function scrollBehavior(): ScrollBehavior {
  return matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth';
}

function middleOf(element: Element): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
