import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';
import { setTimeout } from 'node:timers/promises';

import { ONE_TIME_CODE } from '../data/accounts.ts';
import { DEMO_ACCOUNT } from '../data/demo-account.ts';
import { merge } from '../merge.ts';
import { build, type Sandbox } from '../server.ts';

let sandbox: Sandbox;
let address: string;

beforeEach(async () => {
  sandbox = await build('no-app');
  address = await sandbox.server.listen({ host: '127.0.0.1', port: 0 });
});
afterEach(() => sandbox.server.close());

const post = (path: string, body: unknown) =>
  fetch(address + path, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(body),
  });
const read = async (path: string) => (await fetch(address + path)).json();

test('a request is recorded with what the client sent and got', async () => {
  await post('/api/nowhere', { a: 1 });
  const [request] = await read('/sandbox/requests');
  assert.deepEqual(
    [request.method, request.path, request.body, request.status],
    ['POST', '/api/nowhere', { a: 1 }, 404],
  );
  assert.deepEqual(await read('/sandbox/unknown'), [{ method: 'POST', path: '/api/nowhere' }]);

  await post('/sandbox/reset', {});
  assert.deepEqual([await read('/sandbox/requests'), await read('/sandbox/unknown')], [[], []]);
});

test('only the ordered number of matching requests fails', async () => {
  await post('/sandbox/fail', { path: 'tos', status: 429, body: { message: 'slow down' }, times: 2 });
  const other = await fetch(`${address}/static/pp/en.html`);
  const answers = [];
  for (let i = 0; i < 3; i++) answers.push(await fetch(`${address}/static/tos/en.html`));
  assert.deepEqual([other.status, ...answers.map((answer) => answer.status)], [200, 429, 429, 200]);
  assert.deepEqual(await answers[0]?.json(), { message: 'slow down' });
});

test('a request can stay without an answer, or only be late', async () => {
  await post('/sandbox/fail', { path: 'tos', noAnswer: true });
  await assert.rejects(fetch(`${address}/static/tos/en.html`).then((answer) => answer.text()));

  await post('/sandbox/fail', { path: 'tos', delay: 80 });
  const start = performance.now();
  assert.equal((await fetch(`${address}/static/tos/en.html`)).status, 200);
  assert.ok(performance.now() - start >= 75);
});

test("a request can get a gateway's page or null", async () => {
  await post('/sandbox/fail', { path: 'sendOtp', status: 502, page: true });
  await post('/sandbox/fail', { path: 'sendOtp', status: 200, body: null });
  const [page, empty] = [await post('/api/security/sendOtp', {}), await post('/api/security/sendOtp', {})];
  assert.equal(page.status, 502);
  assert.match(await page.text(), /^<html>/);
  assert.deepEqual([empty.status, await empty.text()], [200, 'null']);
});

for (const [failure, acts, outcome] of [
  [{ noAnswer: true }, false, 'broken'],
  [{ hang: true }, false, 'silence'],
  [{ lost: true }, true, 'broken'],
  [{ lost: true, hang: true }, true, 'silence'],
  [{ lost: true, status: 502 }, true, '{}'],
] as const) {
  test(`with ${JSON.stringify(failure)} the operation ${acts ? 'acts' : "doesn't act"}`, async () => {
    await post('/sandbox/fail', { path: 'resetpin', ...failure });
    const answer = post('/api/security/resetpin', { ...DEMO_ACCOUNT, otp: ONE_TIME_CODE, pin: 'new' })
      .then((reply) => reply.text())
      .catch(() => 'broken');
    assert.equal(await (outcome === 'silence' ? Promise.race([answer, setTimeout(300, outcome)]) : answer), outcome);
    assert.equal(
      sandbox.control.state.accounts.some(({ pin }) => pin === 'new'),
      acts,
    );
  });
}

test('settings are merged into the configuration until the next reset', async () => {
  await post('/sandbox/settings', { own: { a: 1, b: 2 }, extra: 'x' });
  await post('/sandbox/settings', { own: { a: null }, features: { onlineRegistration: null } });
  const { own, features, extra, currency } = await read('/sandbox/settings');
  assert.deepEqual([own, 'onlineRegistration' in features, extra, currency], [{ b: 2 }, false, 'x', 'SAR']);
  assert.deepEqual(merge({ list: [1, 2] }, { list: [3] }), { list: [3] });

  await post('/sandbox/reset', {});
  assert.equal('extra' in (await read('/sandbox/settings')), false);
});
