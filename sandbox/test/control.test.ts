import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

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

test('settings are merged into the configuration until the next reset', async () => {
  await post('/sandbox/settings', { features: { a: 1, b: 2 }, extra: 'x' });
  await post('/sandbox/settings', { features: { a: null, payableServices: null, paymentGateway: null } });
  const settings = await read('/sandbox/settings');
  assert.deepEqual([settings.features, settings.extra, settings.currency], [{ b: 2 }, 'x', 'SAR']);
  assert.deepEqual(merge({ list: [1, 2] }, { list: [3] }), { list: [3] });

  await post('/sandbox/reset', {});
  assert.equal('extra' in (await read('/sandbox/settings')), false);
});
