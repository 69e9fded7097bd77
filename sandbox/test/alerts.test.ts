import assert from 'node:assert/strict';
import { test } from 'node:test';

import { Client } from './client.ts';

interface Told {
  id: string;
  readStatus: string;
  title: string;
  notificationContentSrc?: Record<string, string>;
}

async function listed(client: Client, personId: string, locale = 'en'): Promise<{ data: Told[]; events: Told[] }> {
  const { body } = await client.send('/api/content/getAlerts', { personId, locale });
  assert.equal(body.status, 'SUCCESS');
  return body;
}
const change = (client: Client, personId: string, ids: unknown, action: string) =>
  client.send('/api/content/updateAlertStatus', { personId, ids, action });

test('notifications are read and deleted by one id or by several, each account its own', async () => {
  const client = await Client.start();
  await client.signIn();
  const unread = async () => {
    const { data, events } = await listed(client, 'P1001');
    return [...data, ...events].filter(({ readStatus }) => readStatus !== 'yes').map(({ id }) => id);
  };
  const first = await unread();
  assert.equal(first.length, 4);

  await change(client, 'P1001', first[0], 'readstatus');
  await change(client, 'P1001', first.slice(1, 3), 'DELETE');
  assert.deepEqual(await unread(), first.slice(3));

  await client.signIn({ mobile: '500000002', otp: '123456' });
  const { data } = await listed(client, 'P2001', 'ar');
  assert.deepEqual(
    data.map(({ title }) => title),
    ['وصلت لقاحات الإنفلونزا'],
  );
  assert.equal((await change(client, 'P2001', first[3], 'DELETE')).status, 403);
  assert.equal((await client.send('/api/content/getAlerts', { personId: 'P1001' })).status, 403);
});

test('what the demo’s notifications name is there', async () => {
  const client = await Client.start();
  await client.signIn();
  const { data } = await listed(client, 'P1001');
  const named = (key: string) => data.map((alert) => alert.notificationContentSrc?.[key]).filter(Boolean);
  const patientId = 'PG-118203';
  const found = async (path: string, list: string, key: string) =>
    (await client.data(`/r/api/${path}`, { patientId }))[list].map((one: Record<string, string>) => one[key]);

  const reports = await found('visits/reports', 'reports', 'reportId');
  for (const id of named('reportId')) assert.ok(reports.includes(id), id);
  const orders = await found('visits/prescriptions', 'prescriptions', 'orderId');
  for (const id of named('orderId')) assert.ok(orders.includes(id), id);
  const bought = await client.data('/r/api/packages/getMyPackages', { patientIds: [patientId], status: 'A' });
  assert.deepEqual(named('orderSetId'), [bought[0].orderSetId]);
  const { encounters } = await client.data('/r/api/schedules/getAllUnbilledEncounters', { patientIds: patientId });
  for (const id of named('encounterId'))
    assert.ok(
      encounters.some((one: Record<string, string>) => one['encounterId'] === id),
      id,
    );
});
