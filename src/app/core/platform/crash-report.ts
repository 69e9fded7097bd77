import { Injectable } from '@angular/core';

export interface CrashReportSettings {
  /** Public key before the host, project number as path. Empty: reports go nowhere. */
  address: string;
  environment: string;
  release: string;
}

/** Client of the crash-reporting service. Silent until started. */
@Injectable({ providedIn: 'root' })
export class CrashReportPort {
  private settings?: CrashReportSettings;

  start(settings: CrashReportSettings): void {
    this.settings = settings;
  }

  /** Reasons of rejected promises that are no errors say nothing and stay unreported, and so do reports of a hanging app. */
  captureException(error: unknown, tags: Record<string, string>): void {
    if (!(error instanceof Error) || /not responding|app hang/i.test(error.name + error.message)) return;
    this.send({ kind: 'exception', name: error.name, message: error.message, stack: error.stack, tags });
  }

  captureMessage(message: string, tags: Record<string, string>): void {
    this.send({ kind: 'message', message, tags });
  }

  private send(report: object): void {
    if (!this.settings) return;
    const { address, environment, release } = this.settings;
    const event = { ...report, environment, release, at: new Date().toISOString() };
    console.debug('Crash report', event);
    if (!address) return;
    const target = new URL(address);
    // A request's address must not carry the key before the host.
    target.searchParams.set('key', target.username);
    target.username = '';
    navigator.sendBeacon(target, JSON.stringify(event));
  }
}
