import { NgZone, type Injector } from '@angular/core';
import { InAppBrowser, ToolBarType } from '@capgo/inappbrowser';
import { ReplaySubject } from 'rxjs';
import type { BrowserWindow, BrowserWindowTexts } from './in-app-browser';

export async function openNativeWindow(
  url: string,
  texts: BrowserWindowTexts,
  injector: Injector,
): Promise<BrowserWindow> {
  const zone = injector.get(NgZone);
  const loadStop$ = new ReplaySubject<string>(1);
  const exit$ = new ReplaySubject<void>(1);
  let address = url;

  const listeners = await Promise.all([
    InAppBrowser.addListener('urlChangeEvent', (change) => (address = change.url)),
    InAppBrowser.addListener('browserPageLoaded', () => zone.run(() => loadStop$.next(address))),
    InAppBrowser.addListener('closeEvent', () => {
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
    close: () => void InAppBrowser.close().catch(() => undefined),
  };
}
