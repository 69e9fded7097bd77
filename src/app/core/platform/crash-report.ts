import { inject, Injectable, InjectionToken, NgZone } from '@angular/core';
import type { CrashClient, CrashReportSettings } from './crash-report.types';
import { safeAddress } from './web-address';

export const LOAD_CRASH_CLIENT = new InjectionToken<(settings: CrashReportSettings) => Promise<CrashClient>>(
  'LOAD_CRASH_CLIENT',
  { factory: () => async (settings) => (await import('./crash-report.sentry')).createClient(settings) },
);

/** The way to the crash-reporting service. Its client is fetched at the first report; without an address, never. */
@Injectable({ providedIn: 'root' })
export class CrashReportPort {
  private readonly zone = inject(NgZone);
  private readonly load = inject(LOAD_CRASH_CLIENT);
  private settings?: CrashReportSettings;
  private client?: Promise<CrashClient>;

  start(settings: CrashReportSettings): void {
    if (safeAddress(settings.address)?.username) this.settings = settings;
    else if (settings.address) console.debug('Crash reporting is off: its address is no project address.');
  }

  /** Reasons of rejected promises that are no errors say nothing and stay unreported, and so do reports of a hanging app. */
  captureException(error: unknown, tags: Record<string, string>): void {
    if (!(error instanceof Error) || /not responding|app hang/i.test(error.name + error.message)) return;
    this.send((client) => client.captureException(error, tags));
  }

  captureMessage(message: string, tags: Record<string, string>): void {
    this.send((client) => client.captureMessage(message, tags));
  }

  private send(report: (client: CrashClient) => void): void {
    const { settings } = this;
    // Offline no report would arrive, and a browser may never ask again for a script that it once failed to fetch.
    if (!settings || !navigator.onLine) return;
    // Inside the zone each report would draw the pages anew, and a page that fails in drawing would report for ever.
    this.zone.runOutsideAngular(() => {
      this.client ??= this.load(settings).catch((failure: unknown) => {
        this.client = undefined;
        throw failure;
      });
      this.client
        .then(report)
        .catch((failure: unknown) => console.debug('crash report failed', (failure as Error | null)?.name));
    });
  }
}
