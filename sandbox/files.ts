import { randomUUID } from 'node:crypto';

import type { SandboxCall } from './api.ts';
import { statePart, type SandboxState } from './state.ts';

export interface StoredFile {
  /** As the address ends. */
  name: string;
  mediaType: string;
  /** Made when it is first read. */
  content: () => string | Buffer;
}

/** By their address, which nobody can guess: whoever has it may read the file. */
const files = statePart(() => new Map<string, StoredFile>());
const addresses = statePart(() => new Map<string, string>());

/** Where a file can be read. The same `key` always has the same file and address. */
export function fileAddress({ state, origin }: Pick<SandboxCall, 'state' | 'origin'>, key: string, file: StoredFile) {
  const known = addresses(state).get(key);
  if (known) return origin + known;
  const path = `/static/files/${randomUUID()}/${encodeURIComponent(file.name)}`;
  addresses(state).set(key, path);
  files(state).set(path, file);
  return origin + path;
}

export function findFile(state: SandboxState, address: string): StoredFile | undefined {
  return files(state).get(address.replace(/^https?:\/\/[^/]+/, ''));
}
