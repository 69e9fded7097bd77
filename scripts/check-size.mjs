// Everything that must arrive before the first page can be used, compressed as a web server does it.
import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';

import { ROOT } from './tools.mjs';

const LIMIT_KB = 300;

/** Sources that are loaded on their own during the start; what they import at once counts too. */
const LOADED_AT_START = ['src/app/core/start-up/logo.page.ts'];

const folder = join(ROOT, 'dist/app/browser');
const { outputs } = JSON.parse(readFileSync(join(ROOT, 'dist/app/stats.json'), 'utf8'));
const page = readFileSync(join(folder, 'index.html'), 'utf8');

const files = new Set(['index.html']);
const waiting = [...page.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g)].map((match) => match[1]);
for (const source of LOADED_AT_START) {
  const chunk = Object.keys(outputs).find((name) => outputs[name].entryPoint === source && name.endsWith('.js'));
  if (!chunk) {
    console.error(`check-size: no chunk begins with ${source}. Correct the list in scripts/check-size.mjs.`);
    process.exit(1);
  }
  waiting.push(chunk);
}
for (let file = waiting.pop(); file; file = waiting.pop()) {
  if (files.has(file) || !existsSync(join(folder, file))) continue;
  files.add(file);
  for (const { path, kind } of outputs[file]?.imports ?? []) if (kind === 'import-statement') waiting.push(path);
}

const sizes = [...files].map((file) => ({ file, kB: gzipSync(readFileSync(join(folder, file))).length / 1000 }));
const total = sizes.reduce((sum, { kB }) => sum + kB, 0);
console.log(`Start: ${total.toFixed(0)} kB of at most ${LIMIT_KB} kB (gzip), ${sizes.length} files.`);
if (total > LIMIT_KB) {
  for (const { file, kB } of sizes.sort((a, b) => b.kB - a.kB))
    console.error(`${kB.toFixed(1).padStart(8)} kB  ${file}`);
  console.error('The start loads too much. Load what the first page does not need on first use.');
  process.exit(1);
}
