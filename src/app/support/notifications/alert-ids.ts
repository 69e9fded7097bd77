import type { AlertId } from '../../appointments/data/alert-status';
import type { AlertEvent, AlertItem, AlertMessages } from '../../appointments/data/alert.types';

/** An event is read with all others about its appointment. */
export function readIds({ id, _sameEvents }: Pick<AlertEvent, 'id' | '_sameEvents'>): AlertId | AlertId[] {
  return _sameEvents?.length ? _sameEvents.map((event) => event.id) : id;
}

/** Also of the copies that the server has sent and the list doesn't show; else they would come back. */
export function deleteIds({ id, msgId }: AlertItem, original: readonly AlertItem[]): AlertId[] {
  const copies = msgId ? original.filter((alert) => alert.msgId === msgId).map((alert) => alert.id) : [];
  return copies.length ? copies : [id];
}

export function dismissIds({ alerts, events }: AlertMessages, original: readonly AlertItem[]): AlertId[] {
  const ids = [...alerts.flatMap((alert) => deleteIds(alert, original)), ...events.flatMap(readIds)];
  return [...new Set(ids)];
}
