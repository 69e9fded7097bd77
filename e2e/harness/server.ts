import { readFileSync } from 'node:fs';

import type { SandboxControl } from '../../sandbox/control.ts';
import { build, type Serving } from '../../sandbox/server.ts';

/** A page of the app's site without the app: what the site keeps on the device can be reached from it. */
export const EMPTY_PAGE = '/test/empty.html';
export const AXE_SCRIPT = '/test/axe.js';
export const AXE_SOURCE = readFileSync('node_modules/axe-core/axe.min.js', 'utf8');

export interface RunningSandbox {
  address: string;
  control: SandboxControl;
}

/** Runs a sandbox, with the two files that only tests need, for as long as `use` takes. */
export async function withSandbox(serving: Serving, use: (sandbox: RunningSandbox) => Promise<void>): Promise<void> {
  const { server, control } = await build(undefined, serving);
  const serve = (path: string, type: string, text: string) =>
    server.get(path, (_request, reply) =>
      reply.type(`${type}; charset=utf-8`).header('cache-control', 'max-age=3600').send(text),
    );
  serve(EMPTY_PAGE, 'text/html', '<!doctype html><link rel="icon" href="data:,">');
  serve(AXE_SCRIPT, 'text/javascript', AXE_SOURCE);

  await use({ address: await server.listen({ host: '127.0.0.1', port: 0 }), control });
  await server.close();
}
