import { TestBed } from '@angular/core/testing';

import { InAppBrowserPort } from './in-app-browser';
import { OverlaysPort } from './overlays';

it.each([
  ['before it could slide in', [true], 0, 0],
  ['while it slid in', [false, true], 1, 1],
])('no page stays open for a patient who has left %s', async (_, left, shown, closed) => {
  const sheet = { onDidDismiss: () => new Promise(() => {}), present: vi.fn(async () => {}), dismiss: vi.fn() };
  TestBed.configureTestingModule({ providers: [{ provide: OverlaysPort, useValue: { modal: async () => sheet } }] });
  const texts = { title: 'Payment', close: 'Close' };
  const opened = TestBed.inject(InAppBrowserPort).open('https://bank.example/', texts, () => !!left.shift());
  await expect(opened).rejects.toThrow();
  expect([sheet.present.mock.calls.length, sheet.dismiss.mock.calls.length]).toEqual([shown, closed]);
});
