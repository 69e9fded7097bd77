// Every label key in the code has a text, and every English text of the server has an Arabic one.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT, filesBelow } from './tools.mjs';

/** Keys that only look like labels, or whose missing text is meant. */
const EXCEPTIONS = new Set([]);

const KEY = /(['"`])([A-Z][A-Z0-9_-]*(?:#+[\w/ -]+)+)\1/g;

const read = (path) => JSON.parse(readFileSync(join(ROOT, path), 'utf8'));
const builtIn = read('src/app/core/labels/built-in.json');
const english = read('sandbox/data/labels/en.json');
const arabic = read('sandbox/data/labels/ar.json');

const problems = [];
let uses = 0;
for (const file of filesBelow('src/app')) {
  if (!/\.(ts|html)$/.test(file) || file.endsWith('.spec.ts')) continue;
  const lines = readFileSync(join(ROOT, file), 'utf8').split('\n');
  lines.forEach((line, index) => {
    for (const [, , key] of line.matchAll(KEY)) {
      uses++;
      if (!(key in builtIn) && !(key in english) && !EXCEPTIONS.has(key)) {
        problems.push(`${file}:${index + 1}  no text for "${key}"`);
      }
    }
  });
}
for (const key of Object.keys(english)) {
  if (english[key] && !arabic[key]) problems.push(`sandbox/data/labels/ar.json  no Arabic text for "${key}"`);
}

if (problems.length) console.error(problems.join('\n'));
console.log(`Text keys: ${uses} uses, ${problems.length} without text.`);
process.exit(problems.length ? 1 : 0);
