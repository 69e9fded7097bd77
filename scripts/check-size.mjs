// Everything that must arrive before the first page can be used, compressed as a web server does it.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';

import { BUILT, Chunks } from './chunks.mjs';

const LIMIT_KB = 295;

// The page names all that the start loads, but for the built-in texts; scripts/early-paint.mjs sees to it.
const page = readFileSync(join(BUILT, 'index.html'), 'utf8');
const files = new Set([
  'index.html',
  new Chunks().holding('src/app/core/labels/built-in.json'),
  ...[...page.matchAll(/(?:src|href)="([^"]+\.(?:js|css))"/g)].map(([, name]) => name),
]);

const sizes = [...files].map((file) => ({ file, kB: gzipSync(readFileSync(join(BUILT, file))).length / 1000 }));
const total = sizes.reduce((sum, { kB }) => sum + kB, 0);
console.log(`Start: ${total.toFixed(0)} kB of at most ${LIMIT_KB} kB (gzip), ${sizes.length} files.`);
if (total > LIMIT_KB) {
  for (const { file, kB } of sizes.sort((a, b) => b.kB - a.kB))
    console.error(`${kB.toFixed(1).padStart(8)} kB  ${file}`);
  console.error('The start loads too much. Load what the first page does not need on first use.');
  process.exit(1);
}
