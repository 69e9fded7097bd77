import { SecureStorage } from '@aparajita/capacitor-secure-storage';
import type { SecureTexts } from './secure-store.types';

export class NativeSecureTexts implements SecureTexts {
  async readAll(): Promise<Map<string, string>> {
    const texts = new Map<string, string>();
    for (const key of await SecureStorage.keys()) {
      const text = await SecureStorage.getItem(key);
      if (text !== null) texts.set(key, text);
    }
    return texts;
  }

  async write(texts: ReadonlyMap<string, string>): Promise<void> {
    for (const [key, text] of texts) await SecureStorage.setItem(key, text);
  }

  async remove(keys: readonly string[]): Promise<void> {
    for (const key of keys) await SecureStorage.removeItem(key);
  }
}
