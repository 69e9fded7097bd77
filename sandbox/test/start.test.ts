import assert from 'node:assert/strict';
import { beforeEach, test } from 'node:test';

import { Client } from './client.ts';

let client: Client;
beforeEach(async () => {
  client = await Client.start();
});

const REQUIRED = [
  'configuration',
  'masters',
  'facilities',
  'facilityServices',
  'facilityProfiles',
  'practitionerProfiles',
  'directives',
  'labels',
  'dashboard',
  'quickactionconfig',
];

interface Entry {
  header: { type: string; version: string };
  body?: Record<string, unknown>;
}

test('master data comes whole at first, then only what has changed', async () => {
  const check = async (held: Entry['header'][]): Promise<Entry[]> =>
    (await client.send('/api/content/updateCheck', { versions: held })).body;
  const withBody = (entries: Entry[]) => entries.filter(({ body }) => body).map(({ header }) => header.type);

  const first = await check(REQUIRED.map((type) => ({ type, version: '0' })));
  assert.deepEqual(
    REQUIRED.filter((type) => !withBody(first).includes(type)),
    [],
  );

  const headers = first.map(({ header }) => header);
  assert.deepEqual(withBody(await check(headers)), []);

  await client.send('/sandbox/settings', { ziVidSettings: { enableUpcoming: null } });
  await client.send('/sandbox/master-data', { maintenance: { enable: 'Y' } });
  const later = await check(headers);
  assert.deepEqual(withBody(later), ['configuration', 'maintenance']);
  assert.equal('enableUpcoming' in (later[0]?.body?.['ziVidSettings'] as object), false);
});

test('each account has its own answer at sign-in', async () => {
  const answers: [Record<string, unknown>, number, string][] = [
    [{}, 200, 'SUCCESS'],
    [{ pin: '4321' }, 401, 'INVALID_CREDENTIALS'],
    [{ mobile: '500000002' }, 200, 'AUTHORIZE'],
    [{ mobile: '500000002', otp: '000000' }, 400, 'INVALID_OTP'],
    [{ mobile: '500000002', otp: '123456' }, 200, 'SUCCESS'],
    // The phone is known from now on.
    [{ mobile: '500000002' }, 200, 'SUCCESS'],
    [{ mobile: '500000006', pin: '9' }, 403, 'USER_NOT_ENABLED'],
    [{ mobile: '500000007' }, 200, 'SUCCESS'],
  ];
  for (const [fields, status, word] of answers) {
    const reply = await client.signIn(fields);
    assert.deepEqual([reply.status, reply.body.status], [status, word], JSON.stringify(fields));
    if (status !== 200) assert.ok(reply.body.error.message);
  }
});

test("a person's data needs the person's token, on each server its own", async () => {
  assert.equal((await client.send('/api/persons/getLinked')).status, 401);
  assert.equal((await client.send('/r/api/schedules/getPatientInsuranceDetails', [])).status, 401);
  await client.signIn();
  const family = await client.data('/api/persons/getLinked');
  assert.equal(family.length, 6);
  await client.data('/r/api/schedules/getPatientInsuranceDetails', []);
});
