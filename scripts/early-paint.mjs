// A style sheet in the page's head holds back the first paint. It moves behind the splash, which needs none.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT } from './tools.mjs';

const file = join(ROOT, 'dist/app/browser/index.html');
const page = readFileSync(file, 'utf8');
const links = page.match(/<link rel="stylesheet"[^>]*>/g) ?? [];
const root = '<app-root>';
if (links.length === 0 || !page.includes(root)) {
  console.error('early-paint: the built index.html has no style sheet or no <app-root>.');
  process.exit(1);
}
const withoutLinks = links.reduce((text, link) => text.replace(link, ''), page);
writeFileSync(
  file,
  withoutLinks.replace(root, () => links.join('') + root),
);
