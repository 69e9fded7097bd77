import { ONE_TIME_CODE } from './data/accounts.ts';
import { DEMO_ACCOUNT } from './data/demo-account.ts';
import { followClock } from './follow-clock.ts';
import { build } from './server.ts';

const sandbox = await build();
followClock(sandbox);
const { server } = sandbox;
const address = await server.listen({ host: '127.0.0.1', port: Number(process.env['PORT'] ?? 4300) });

if (process.send) process.send({ address, account: DEMO_ACCOUNT, code: ONE_TIME_CODE });
else console.log(`Sandbox: ${address}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void server.close().then(() => process.exit(0)));
}
// The one who started it has gone.
process.once('disconnect', () => process.exit(0));
