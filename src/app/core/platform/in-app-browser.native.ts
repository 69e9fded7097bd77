import { NgZone, type Injector } from '@angular/core';
import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser';
import { ReplaySubject } from 'rxjs';
import type { BrowserWindow, BrowserWindowTexts } from './in-app-browser.types';

export async function openNativeWindow(
  url: string,
  texts: BrowserWindowTexts,
  injector: Injector,
): Promise<BrowserWindow> {
  const zone = injector.get(NgZone);
  const loadStop$ = new ReplaySubject<string>(1);
  const exit$ = new ReplaySubject<void>(1);
  let address = url;
  let open = true;

  const listeners = await Promise.all([
    InAppBrowser.addListener('urlChangeEvent', (change) => (address = change.url)),
    InAppBrowser.addListener('browserPageLoaded', () => zone.run(() => loadStop$.next(address))),
    InAppBrowser.addListener('closeEvent', () => {
      open = false;
      for (const listener of listeners) void listener.remove();
      zone.run(() => {
        loadStop$.complete();
        exit$.next();
        exit$.complete();
      });
    }),
  ]);
  await InAppBrowser.openWebView({ url, title: texts.title, toolbarType: ToolBarType.COMPACT });

  return {
    loadStop$,
    exit$,
    executeScript: (code) => InAppBrowser.executeScript({ code }),
    // Closing twice would close the window that has been opened since.
    close: () => void (open && InAppBrowser.close().catch(() => undefined)),
  };
}
