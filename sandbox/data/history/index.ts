import { FAHAD, MODHI, SAAD } from './family';
import { NORA, NORA_AT_DAWN_SQUARE } from './nora';
import type { History } from './types';

/** By the hospital's number. No two people share a value, a title or a medicine. */
export const HISTORIES: Partial<Record<string, History>> = {
  'PG-118203': NORA,
  'DS-118203': NORA_AT_DAWN_SQUARE,
  'PG-204817': MODHI,
  'PG-204818': SAAD,
  'PG-310077': FAHAD,
};
