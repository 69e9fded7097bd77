import { readIds, type AlertId } from '../data/alert-status';
import type { AlertItem, AlertMessages } from '../data/alert.types';

/**
 * The ids to delete, also of the copies that the server has sent and the list doesn't show; else they would come back.
 */
export function deleteIds({ id, msgId }: AlertItem, original: readonly AlertItem[]): AlertId[] {
  const copies = msgId ? original.filter((alert) => alert.msgId === msgId).map((alert) => alert.id) : [];
  return copies.length ? copies : [id];
}

export function dismissIds({ alerts, events }: AlertMessages, original: readonly AlertItem[]): AlertId[] {
  const ids = [...alerts.flatMap((alert) => deleteIds(alert, original)), ...events.flatMap(readIds)];
  return [...new Set(ids)];
}
