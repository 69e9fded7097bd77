import { expect, type Page } from '@playwright/test';

import { Screen, type Language } from '../screen.ts';

/** The sheet with which home offers its tour. */
export class TourOffer extends Screen {
  readonly start = this.button('APPTOUR#MODAL#BUTTON#START');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-show-app-tour');
  }

  async decline(): Promise<void> {
    await this.button('APPTOUR#MODAL#BUTTON#SKIP').click();
    await expect(this.root).toHaveCount(0);
  }
}

/** The running tour: one step after another beside a window in the darkened screen. */
export class GuidedTour extends Screen {
  readonly title = this.root.getByRole('heading');
  readonly next = this.button('lbl_next');
  readonly finish = this.button('APPTOUR#BUTTON#FINISH');
  readonly skip = this.button('APPTOUR#BUTTON#LABEL#SKIP');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, '.driver-popover');
  }

  /** The step's element shows through the darkened screen, and nothing beside it does. */
  async expectWindow(step: string): Promise<void> {
    const target = this.page.locator(`[tourstep="${step}"]`).filter({ visible: true });
    await expect.poll(() => target.evaluate(findFaults)).toEqual([]);
  }
}

function findFaults(target: Element): string[] {
  const dark = document.querySelector<SVGPathElement>('.driver-overlay path');
  if (!dark) return ['no overlay'];
  const { left, top, right, bottom } = target.getBoundingClientRect();
  const [x, y] = [(left + right) / 2, (top + bottom) / 2];
  const isDark = (...at: [number, number]) => dark.isPointInFill(new DOMPoint(...at));
  const within: [number, number][] = [
    [x, y],
    [left + 2, y],
    [right - 2, y],
    [x, top + 2],
    [x, bottom - 2],
  ];
  const beside: [number, number][] = [
    [left - 8, y],
    [right + 8, y],
    [x, top - 8],
    [x, bottom + 8],
  ];
  const isOnScreen = ([atX, atY]: [number, number]) => atX > 0 && atY > 0 && atX < innerWidth && atY < innerHeight;
  return [
    ...within.filter((at) => isDark(...at)).map((at) => `dark at ${at.join()}`),
    ...beside.filter((at) => isOnScreen(at) && !isDark(...at)).map((at) => `bright at ${at.join()}`),
  ];
}

/** The tour over the tabs, at the first start. */
export class TabTour extends Screen {
  readonly title = this.root.getByRole('heading', { level: 2 });
  readonly next = this.button('APPTOUR#BUTTON#NEXT');
  readonly skip = this.button('APPTOUR#BUTTON#SKIPTOUR');
  readonly finish = this.button('APPTOUR#BUTTON#FINISH');
  readonly arrow = this.root.locator('.line');
  readonly backdrop = this.root.locator('.backdrop');

  constructor(page: Page, language: Language = 'en') {
    super(page, language, 'app-app-tour');
  }
}
