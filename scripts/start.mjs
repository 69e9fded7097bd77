// Starts sandbox and app on one address and tells how to sign in.
// With --external, people sign in through the external identity provider.
import { fork, spawn } from 'node:child_process';
import { createServer } from 'node:net';
import { join } from 'node:path';

import { ROOT, installPackages } from './tools.mjs';

installPackages();

const isExternal = process.argv.includes('--external');
// A browser keeps one saved login for each port.
const usualPort = isExternal ? 4210 : 4200;

const children = [];
let ending = false;

const sandbox = fork(join(ROOT, 'sandbox/main.ts'), process.argv.slice(2), {
  cwd: ROOT,
  execArgv: ['--import', 'tsx'],
  env: { ...process.env, PORT: '0' },
});
watch(sandbox, 'The sandbox');
const { address: sandboxAddress, welcome } = await new Promise((resolve) => sandbox.once('message', resolve));

const port = await freePort(Number(process.env.PORT || usualPort));
const address = `http://localhost:${port}/`;
const app = spawn(process.execPath, ['node_modules/@angular/cli/bin/ng.js', 'serve', '--port', String(port)], {
  cwd: ROOT,
  env: { ...process.env, SANDBOX_URL: sandboxAddress },
  stdio: ['ignore', 'pipe', 'inherit'],
});
watch(app, 'The app server');
app.stdout.pipe(process.stdout);
app.stdout.on('data', announceOnce);

for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => end(0));

let announced = false;
function announceOnce(output) {
  if (announced || !String(output).includes('Local:')) return;
  announced = true;
  // After the server's own lines.
  setTimeout(() => {
    const lines = [['Voran:', address], ...welcome].map(([caption, text]) =>
      `  ${caption.padEnd(15)}${text}`.trimEnd(),
    );
    console.log(`\n${lines.join('\n')}\n\n  Ctrl-C ends it.\n`);
  }, 100);
}

function watch(child, name) {
  children.push(child);
  child.once('exit', (code) => {
    if (ending) return;
    console.error(`${name} has ended (${code}).`);
    end(1);
  });
}

function end(code) {
  if (ending) return;
  ending = true;
  const running = children.filter((child) => child.exitCode === null && child.signalCode === null);
  if (running.length === 0) process.exit(code);
  let left = running.length;
  for (const child of running) {
    child.once('exit', () => --left === 0 && process.exit(code));
    child.kill('SIGTERM');
  }
  setTimeout(() => {
    for (const child of running) child.kill('SIGKILL');
  }, 5000).unref();
}

/** The wished port, or the next one that nobody uses. */
function freePort(wished) {
  return new Promise((resolve, reject) => {
    const probe = createServer();
    probe.once('error', (error) => (error.code === 'EADDRINUSE' ? resolve(freePort(wished + 1)) : reject(error)));
    probe.listen(wished, 'localhost', () => probe.close(() => resolve(wished)));
  });
}
