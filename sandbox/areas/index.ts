import type { SandboxApi } from '../api.ts';
import { staticPages } from './static-pages.ts';

/** One file for each area of the back end; a new one is listed here. */
export const areas: ((api: SandboxApi) => void)[] = [staticPages];
