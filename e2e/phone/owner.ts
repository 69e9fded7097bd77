import type { BrowserDevice } from '../../src/app/core/platform/browser-device.ts';
import type { Phone } from './phone.ts';

type Hand = Partial<Record<keyof BrowserDevice, (value: never, phone: Phone) => unknown>>;

/** What the other browser tests do and read by `browserDevice`, the owner of the pretended phone does. */
const DEEDS: Hand = {
  biometric: (type: 'fingerprint' | 'face' | false, phone) => (phone.sensor = type || undefined),
  biometricAnswer: (answer: true | string, phone) => (phone.refusesBiometry = answer !== true),
  qrCode: (text: string | undefined, phone) => (phone.qrCode = text),
  calendar: (_, phone) => phone.permissions.set('calendar', 'granted'),
  openLink: (path: string, phone) => phone.openLink(path),
  pressQuickAction: (type: string, phone) => phone.pressIconAction(type),
  pressBack: (_, phone) => phone.pressBack(),
  notify({ title, message, additionalData = {} }: Parameters<BrowserDevice['notify']>[0], phone) {
    const { foreground, ...data } = additionalData;
    if (foreground) phone.receiveNotification({ title, body: message, data });
    else phone.tapNotification(data);
  },
};
/** The same things have another name where they start the app. */
const FIRST: Record<string, keyof BrowserDevice> = { quickAction: 'pressQuickAction', notification: 'notify' };

/** Puts a `browserDevice` into the page, though the app provides none on a phone. */
export async function lendToOwner(phone: Phone): Promise<void> {
  const { page } = phone;
  // A browser has neither.
  phone.permissions.set('calendar', 'denied');
  phone.hasApplePay = false;
  await page.exposeBinding('ownerDoes', async (_, name: keyof BrowserDevice | 'online' | 'offline', value: unknown) => {
    if (name === 'online' || name === 'offline') return phone.changeNetwork(name === 'online');
    if (name === 'calendar' && value === undefined) return phone.calendar;
    return DEEDS[FIRST[name] ?? name]!(value as never, phone);
  });
  await page.addInitScript(`(${provideDevice.toString()})(${JSON.stringify(Object.keys(DEEDS))})`);
}

/** In the page. */
declare const ownerDoes: (name: string, value?: unknown) => Promise<unknown>;

function provideDevice(deeds: string[]): void {
  if (window !== top) return;
  const device = { analytics: [] };
  for (const name of deeds) {
    const deed = (value: unknown) => ownerDoes(name, value);
    const isAction = /^(openLink|press|notify)/.test(name);
    Object.defineProperty(device, name, isAction ? { value: deed } : { get: () => ownerDoes(name), set: deed });
  }
  // What a test puts there before the start, the phone has.
  for (const change of ['online', 'offline']) addEventListener(change, () => void ownerDoes(change));
  const set = (first: object) => Object.entries(first).forEach(([name, value]) => void ownerDoes(name, value));
  Object.defineProperty(globalThis, 'browserDevice', { configurable: true, get: () => device, set });
}
