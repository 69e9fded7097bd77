// Arranges the built index.html so that the splash paints at once and all that the start needs is on its way together.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { BUILT, Chunks } from './chunks.mjs';

const file = join(BUILT, 'index.html');
const page = readFileSync(file, 'utf8');

const styles = page.match(/<link rel="stylesheet"[^>]*>/g) ?? [];
const scripts = [...page.matchAll(/<script src="([^"]+)"/g)].map((match) => match[1]);
if (!styles.length || !scripts.length || !page.includes('<app-root>')) fail('index.html is not built as expected');

const preloads = [...new Chunks().loadedAtStart(scripts)].map((name) => `<link rel="modulepreload" href="${name}">`);

// A style sheet in the page's head holds back the first paint. It moves behind the splash, which needs none.
const changed = [...styles, ...(page.match(/<link rel="modulepreload"[^>]*>/g) ?? [])]
  .reduce((text, link) => text.replace(link, ''), page)
  .replace('</head>', () => `${preloads.join('')}</head>`)
  .replace('<app-root>', () => `${styles.join('')}<app-root>`)
  // Comments and indents are for those who write the page.
  .replace(/<!--.*?-->|\/\*.*?\*\//gs, '')
  .replace(/\n\s+/g, '\n');
writeFileSync(file, changed);

function fail(reason) {
  console.error(`early-paint: ${reason}. Correct scripts/early-paint.mjs.`);
  process.exit(1);
}
