import assert from 'node:assert/strict';
import { test } from 'node:test';

import { VIDEOS } from '../data/videos.ts';
import { Client } from './client.ts';

test('a video is sent whole or in parts', async () => {
  const { sandbox } = await Client.start();
  const url = `/static/videos/${VIDEOS[0]?.file}`;
  const ask = async (range?: string) => {
    const { statusCode, headers, rawPayload } = await sandbox.server.inject({ url, headers: range ? { range } : {} });
    assert.equal(headers['content-type'], 'video/mp4');
    return [statusCode, rawPayload.length, headers['content-range']];
  };
  const [, size] = await ask();
  assert.deepEqual(await ask('bytes=0-99'), [206, 100, `bytes 0-99/${size}`]);
  assert.deepEqual(await ask('bytes=-10'), [206, 10, `bytes ${Number(size) - 10}-${Number(size) - 1}/${size}`]);
  assert.deepEqual((await ask(`bytes=${size}-`))[0], 416);
});

test('only the account’s own appointment is counted for a video', async () => {
  const client = await Client.start();
  await client.signIn();
  const own = client.sandbox.control.state.appointments.find(({ status }) => status === 'BOOKED');
  assert.ok(own);
  const apptRefNumber = own.appointmentId;
  const count = () => client.send('/api/content/updateApptCountonVideo', { id: 1, apptRefNumber });
  assert.deepEqual((await count()).body.data.bookings, [apptRefNumber]);
  own.personId = 'somebody else';
  assert.equal((await count()).status, 422);
});
