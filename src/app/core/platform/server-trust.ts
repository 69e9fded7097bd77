import { Injectable } from '@angular/core';

/** Certificates are checked by the system; pinned ones are part of the native project's network settings. */
@Injectable({ providedIn: 'root' })
export class ServerTrustPort {
  setServerTrustMode(mode: 'pinned'): Promise<void> {
    console.debug('Server trust', mode);
    return Promise.resolve();
  }
}
