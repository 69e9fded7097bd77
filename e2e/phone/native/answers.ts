import type { Phone } from '../phone.ts';

/** The native side refuses, with its own words and code: the app tells some of them apart. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code?: string,
  ) {
    super(message);
  }
}

/** By plug-in and method. */
export type Answers = Record<string, Record<string, (options: never, phone: Phone) => unknown>>;

export const done = () => undefined;

/** The app's own folder for what it can do without. */
export const CACHE = {
  android: 'file:///data/user/0/com.voran.patient/cache/',
  ios: 'file:///var/mobile/Containers/Data/Application/7E0C/Library/Caches/',
};
