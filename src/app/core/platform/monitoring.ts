import { Injectable } from '@angular/core';

/** Real-user monitoring. No such service belongs to this build, so its settings are only noted. */
@Injectable({ providedIn: 'root' })
export class MonitoringPort {
  start(settings: Record<string, unknown>): void {
    console.debug('Monitoring', Object.keys(settings));
  }
}
