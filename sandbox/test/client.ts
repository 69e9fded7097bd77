import assert from 'node:assert/strict';

import { DEMO_ACCOUNT } from '../data/demo-account.ts';
import { build, type Sandbox } from '../server.ts';
import { WORKING_MORNING, moveClock } from './moved-clock.ts';

moveClock(WORKING_MORNING);

/** Talks to a sandbox as the app does, without a network. */
export class Client {
  private token = '';
  private recordsToken = '';

  private constructor(readonly sandbox: Sandbox) {}

  static async start(): Promise<Client> {
    return new Client(await build('no-app'));
  }

  async send(path: string, body: unknown = {}) {
    const token = path.startsWith('/r/') ? this.recordsToken : this.token;
    const reply = await this.sandbox.server.inject({
      method: 'POST',
      url: path,
      headers: token ? { authorization: `BEARER ${token}` } : {},
      payload: body as object,
    });
    return { status: reply.statusCode, body: reply.body.startsWith('<') ? reply.body : reply.json() };
  }

  /** The `data` of a reply that has to succeed. */
  async data(path: string, body?: unknown) {
    const reply = await this.send(path, body);
    assert.equal(reply.status, 200, `${path}: ${JSON.stringify(reply.body)}`);
    return reply.body.data;
  }

  async signIn(fields: Record<string, unknown> = {}) {
    const reply = await this.send('/api/security/signin', { ...DEMO_ACCOUNT, device: { uuid: 'phone' }, ...fields });
    this.token = reply.body.credentials?.token ?? '';
    this.recordsToken = reply.body.credentials?.repositoryAccess.token ?? '';
    return reply;
  }
}
