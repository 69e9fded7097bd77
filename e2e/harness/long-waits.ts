import { expect, type Locator } from '@playwright/test';

/** In the page; a tab with the true start has none. */
declare const endLongWaits: (() => void) | undefined;

/** Runs in every new document. Notes the timers of five seconds: a toast's, and that of the bank's result page. */
export function noteLongWaits(): void {
  const LONG_WAIT_MS = 5000;
  const [schedule, cancel] = [window.setTimeout.bind(window), window.clearTimeout.bind(window)];
  const waits = new Map<number | undefined, () => void>();
  const clearTimeout = (id?: number) => {
    waits.delete(id);
    cancel(id);
  };
  const setTimeout = (handler: (...rest: unknown[]) => void, delay?: number, ...rest: unknown[]) => {
    if (delay !== LONG_WAIT_MS) return schedule(handler, delay, ...rest);
    const end = () => {
      clearTimeout(id);
      handler(...rest);
    };
    const id = schedule(end, delay);
    waits.set(id, end);
    return id;
  };
  const endLongWaits = () => [...waits.keys()].forEach((id) => waits.get(id)?.());
  Object.assign(window, { setTimeout, clearTimeout, endLongWaits });
}

/** It goes by itself after five seconds, which the test doesn't sit out. */
export async function expectGoneByItself(shown: Locator): Promise<void> {
  await expect
    .poll(
      async () => {
        await shown.page().evaluate(() => typeof endLongWaits === 'function' && endLongWaits());
        return shown.count();
      },
      { intervals: [50] },
    )
    .toBe(0);
}
