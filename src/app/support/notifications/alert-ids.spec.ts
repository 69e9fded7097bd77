import { readIds } from '../data/alert-status';
import type { AlertEvent, AlertItem } from '../data/alert.types';
import { deleteIds, dismissIds } from './alert-ids';

/** As the server sent them: the first was sent twice, and once more on another day. */
const ORIGINAL: AlertItem[] = [
  { id: 'N1', msgId: 'M1', startDate: '2026-03-05 09:30' },
  { id: 'N2', msgId: 'M2' },
  { id: 'N3', msgId: 'M1', startDate: '2026-03-05 09:30' },
  { id: 'N4', msgId: 'M1', startDate: '2026-03-09 09:30' },
  { id: 'N5' },
];
const [, second, first, later, unnamed] = ORIGINAL;
const SENT_FROM_EVENT: AlertItem = { id: 'E9', msgId: 'M9' };
const group: AlertEvent[] = [{ id: 'E2' }, { id: 'E1' }];
const event: AlertEvent = { id: 'E2', _sameEvents: group };

it.each([
  ['an alert', readIds(first), 'N3'],
  ['an event', readIds({ id: 'E2', _sameEvents: [] }), 'E2'],
  ['the events of an appointment', readIds(event), ['E2', 'E1']],
  ['a deleted alert', deleteIds(second, ORIGINAL), ['N2']],
  ['one with copies', deleteIds(first, ORIGINAL), ['N1', 'N3', 'N4']],
  ['one that is no message', deleteIds(unnamed, ORIGINAL), ['N5']],
  ['one that was made of an event', deleteIds(SENT_FROM_EVENT, ORIGINAL), ['E9']],
  [
    'all, each copy once',
    dismissIds({ alerts: [first, second, later], events: [event, { id: 'E3' }] }, ORIGINAL),
    ['N1', 'N3', 'N4', 'N2', 'E2', 'E1', 'E3'],
  ],
])('the server is told the ids of %s', (_what, ids, expected) => {
  expect(ids).toEqual(expected);
});
