import type { AppStorageService } from './app-storage.service';
import type { SecureKey } from './storage-keys';

/** For pages, since none opens before secure storage is there. Null when nothing is kept, or it can't be read. */
export function readKept(storage: AppStorageService, key: SecureKey): unknown {
  let text: string | null = null;
  storage.getFromAppStorage(key).subscribe((stored) => (text = stored));
  try {
    return JSON.parse(text || 'null');
  } catch {
    return null;
  }
}
