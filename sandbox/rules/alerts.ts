import type { AlertEvent, AlertItem } from '../../src/app/support/data/alert.types.ts';
import { daysFromNow, wallTime } from '../clock.ts';
import type { Account } from '../data/accounts.ts';
import { FIRST_ALERTS, type AlertTime, type Told } from '../data/alerts.ts';
import { zoneOf } from '../data/facilities.ts';
import { statePart, type Fields, type SandboxState } from '../state.ts';
import type { Language } from '../text.ts';
import { encountersOf, hoursAfter, notYours } from './history.ts';

/** `record` is what the app gets, with its texts in one language or in both. */
interface StoredAlert {
  id: string;
  personId: string;
  kind: 'alert' | 'event';
  at: string;
  record: Fields;
}

const ZONE = zoneOf('10');

const alerts = statePart<StoredAlert[]>((state) =>
  FIRST_ALERTS.flatMap(({ mobile, at, alert, event }, index) => {
    const account = state.accounts.find((one) => one.mobile === mobile);
    if (!account) throw new Error(`No account ${mobile}`);
    const details = (alert ?? event) as Fields;
    const time = timeOf(state, account, at);
    return time ? [stored(account, alert ? 'alert' : 'event', details, `N${index + 1}`, time)] : [];
  }),
);

/** Tells an account something, unread unless the record says otherwise. It comes in with the next list. */
export function addAlert(state: SandboxState, account: Account, alert: Told<AlertItem>): StoredAlert {
  return add(state, account, 'alert', alert);
}

/** Tells an account something about an appointment. */
export function addEvent(state: SandboxState, account: Account, event: Told<AlertEvent>): StoredAlert {
  return add(state, account, 'event', event);
}

/** The latest first. */
export function alertsReply(state: SandboxState, { personId }: Account, language: Language) {
  const own = alerts(state)
    .filter((one) => one.personId === personId)
    .sort((a, b) => b.at.localeCompare(a.at));
  const listed = (kind: StoredAlert['kind']) =>
    own.filter((one) => one.kind === kind).map(({ record }) => inLanguage(record, language));
  return { status: 'SUCCESS', data: listed('alert'), events: listed('event') };
}

/** Those that are gone already stay gone. */
export function changeAlerts(state: SandboxState, { personId }: Account, ids: string[], isDeleted: boolean): void {
  const all = alerts(state);
  const named = all.filter(({ id }) => ids.includes(id));
  if (named.some((one) => one.personId !== personId)) throw notYours();
  for (const one of named) {
    if (isDeleted) all.splice(all.indexOf(one), 1);
    else one.record['readStatus'] = 'yes';
  }
}

function add(state: SandboxState, account: Account, kind: StoredAlert['kind'], details: Fields): StoredAlert {
  const one = stored(account, kind, details, `N${state.nextNumber()}`, wallTime(ZONE));
  alerts(state).unshift(one);
  return one;
}

function stored(
  { personId }: Account,
  kind: StoredAlert['kind'],
  details: Fields,
  id: string,
  at: string,
): StoredAlert {
  // Copies of one message share its `msgId`.
  const own = kind === 'alert' ? { msgId: `M-${id}`, startDate: at } : { notifySentTime: at };
  const content = { ...(kind === 'event' && { startDate: at }), ...(details['notificationContent'] as Fields) };
  const record = { readStatus: '', ...own, ...details, notificationContent: content, id };
  return { id, personId, kind, at: String(details['startDate'] ?? at), record };
}

/** None for a visit that a test has taken away. */
function timeOf(state: SandboxState, { patients }: Account, at: AlertTime): string | undefined {
  if ('time' in at) return `${daysFromNow(ZONE, -at.daysAgo)} ${at.time}`;
  const visit = encountersOf(state, patients).find(({ encounterId }) => encounterId === at.visit);
  return visit && hoursAfter(visit.at, at.hours);
}

/** The record with each text in the one language. */
function inLanguage(value: unknown, language: Language): unknown {
  if (Array.isArray(value)) return value.map((one) => inLanguage(one, language));
  if (!value || typeof value !== 'object') return value;
  if ('en' in value && 'ar' in value) return value[language];
  return Object.fromEntries(Object.entries(value).map(([key, one]) => [key, inLanguage(one, language)]));
}
