import type { SandboxApi } from '../api.ts';
import { statePart, type Fields } from '../state.ts';

export interface CrashReport extends Fields {
  tags?: Record<string, string>;
  message?: string;
  exception?: { values: { type: string; value: string }[] };
}

/** The oldest first. */
export const crashReportsOf = statePart<CrashReport[]>(() => []);

/** The crash-reporting service. It is no part of the back end: its requests are neither recorded nor made to fail. */
export function crashReports(api: SandboxApi): void {
  api.post('/crash-reports/api/:project/envelope/', ({ state, body }) => {
    // Lines of JSON: the envelope's head, then a head and a content for each item.
    const lines = Buffer.from(String(body), 'latin1').toString().split('\n');
    const [head, ...items] = lines.map((line) => JSON.parse(line) as Fields);
    crashReportsOf(state).push(...items.filter((_, index) => index % 2 === 1));
    return { id: head?.['event_id'] };
  });

  api.get('/sandbox/crash-reports', ({ state }) => crashReportsOf(state));
}
