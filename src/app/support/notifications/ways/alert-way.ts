import type { Observable } from 'rxjs';

import type { AlertItem } from '../../data/alert.types';

/** Opens what an alert is about; nothing when that is no longer there. */
export type AlertOpening = (() => unknown) | undefined;

/** A way that has to ask the servers first. */
export interface AlertWay {
  find(alert: AlertItem): Observable<AlertOpening>;
}
