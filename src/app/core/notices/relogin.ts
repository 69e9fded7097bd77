import { InjectionToken } from '@angular/core';

/** Signs in again with the saved login; provided by the start-up, which stands above the prompts. */
export const RELOGIN = new InjectionToken<() => void>('relogin');
