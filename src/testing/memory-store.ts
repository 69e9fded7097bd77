import type { Provider } from '@angular/core';
import { SecureStorePort } from '../app/core/platform/secure-store';
import type { SecureTexts } from '../app/core/platform/secure-store.types';

/** Secure storage that lasts as long as its test; the tests' browser has no encrypted one. */
export function provideMemoryStore(texts: Record<string, string> = {}): Provider {
  const kept = new Map(Object.entries(texts));
  const store: SecureTexts = {
    readAll: async () => new Map(kept),
    write: async (more) => more.forEach((text, key) => kept.set(key, text)),
    remove: async (keys) => keys.forEach((key) => kept.delete(key)),
  };
  return { provide: SecureStorePort, useValue: store };
}
