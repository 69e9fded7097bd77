import { expect, type Page } from '@playwright/test';

export const WINDOWS = {
  desktop: { width: 1440, height: 900 },
  tablet: { width: 820, height: 1180 },
  landscape: { width: 844, height: 390 },
};

/** In each large window, what is shown keeps to the column in the middle, and scrolling brings up every control. */
export async function expectColumn(page: Page): Promise<void> {
  const before = page.viewportSize();
  for (const [name, size] of Object.entries(WINDOWS)) {
    await page.setViewportSize(size);
    await expect.poll(() => page.evaluate(findStrays), name).toEqual([]);
  }
  if (before) await page.setViewportSize(before);
}

function findStrays(): string[] {
  const COLUMN = 600;
  const CONTROLS =
    'button, a[href], ion-button, ion-segment-button, ion-toggle, input:not([type=radio], [type=checkbox])';
  const found: string[] = [];
  const all = (selector: string, root: ParentNode = document) =>
    Array.from(root.querySelectorAll<HTMLElement>(selector)).filter(
      (element) => element.checkVisibility({ visibilityProperty: true }) && !element.closest('[inert], .v-hidden'),
    );
  const nameOf = (element: Element) => `${element.localName} ${element.ariaLabel ?? element.textContent.slice(0, 40)}`;
  const checkColumn = (element: Element) => {
    const { left, right } = element.getBoundingClientRect();
    const beside = (innerWidth - COLUMN) / 2 - 1;
    if (left < beside || innerWidth - right < beside) found.push(`outside: ${nameOf(element)}`);
  };
  /** Only what a patient can scroll; `scrollIntoView` also moves boxes that hide their overflow. */
  const scrollersOf = (element: Element): Element[] => {
    const parent = element.assignedSlot ?? element.parentElement ?? (element.parentNode as ShadowRoot).host;
    if (!parent) return [];
    return [...(/auto|scroll/.test(getComputedStyle(parent).overflow) ? [parent] : []), ...scrollersOf(parent)];
  };
  const middleOf = (element: Element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return { x: left + width / 2, y: top + height / 2 };
  };

  all('ion-app .ion-page')
    .filter((part) => !scrollersOf(part).length)
    .forEach(checkColumn);
  for (const toast of all('ion-toast')) all('.toast-wrapper', toast.shadowRoot ?? toast).forEach(checkColumn);

  for (const control of all(CONTROLS, all('ion-modal').at(-1))) {
    const places = scrollersOf(control).map((box) => ({ box, left: box.scrollLeft, top: box.scrollTop }));
    for (const { box } of places) {
      const [from, to] = [middleOf(box), middleOf(control)];
      const sideways = getComputedStyle(box).overflowX === 'hidden' ? 0 : to.x - from.x;
      box.scrollTo({ left: box.scrollLeft + sideways, top: box.scrollTop + to.y - from.y, behavior: 'instant' });
    }
    checkColumn(control);
    const { x, y } = middleOf(control);
    const hit = document.elementsFromPoint(x, y).find((element) => !element.closest('ion-toast'));
    const takesClicks = getComputedStyle(control).pointerEvents !== 'none';
    if (takesClicks && !control.contains(hit ?? null)) found.push(`out of reach: ${nameOf(control)}`);
    for (const { box, left, top } of places) box.scrollTo({ left, top, behavior: 'instant' });
  }
  return found;
}
