import assert from 'node:assert/strict';
import { test } from 'node:test';

import { Client } from './client.ts';

test('a request that only tells the language leaves the alerts alone', async () => {
  const client = await Client.start();
  await client.signIn();
  for (const notifications of [{ sms: false }, { userLocale: 'ar' }]) {
    await client.data('/api/persons/setPreferences', { preferences: { notifications } });
  }
  const { notifications } = await client.data('/api/persons/getPreferences');
  assert.deepEqual(notifications, { sms: false, email: true, userLocale: 'ar' });
});
