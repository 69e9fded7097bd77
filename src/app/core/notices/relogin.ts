import { InjectionToken } from '@angular/core';

/** Signs in again with the saved login, or out when that is refused. `SavedLoginRestore` does it, in a higher layer. */
export const RELOGIN = new InjectionToken<() => void>('relogin');
