import type { Observable } from 'rxjs';

/** One page of the hosted kind, open over the app. */
export interface BrowserWindow {
  /** The address of every page that has finished loading. */
  readonly loadStop$: Observable<string>;
  /** Once, when the window is gone, whoever closed it: the address that it had then, empty when that isn't known. */
  readonly exit$: Observable<string>;
  /** What scripts tell from within a page: `(window.mobileApp || parent).postMessage({ detail }, origin)`. */
  readonly told$: Observable<unknown>;
  /** Runs in the page shown now; fails where the page forbids it. */
  executeScript(code: string): Promise<void>;
  close(): void;
}

export interface BrowserWindowTexts {
  title: string;
  close: string;
}
