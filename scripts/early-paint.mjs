// Arranges the built index.html so that the splash paints at once and all that the start needs is on its way together.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT } from './tools.mjs';

/**
 * What every start loads on its own, by a source inside it. The browser would learn of each only when the script before
 * it has run. A browser test finds what is missing here. The built-in texts stay out: they are needed last, and would
 * take the line from the main script.
 */
const LOADED_AT_START = [
  'src/app/core/platform/secure-store.browser.ts',
  'node_modules/@capacitor/device/dist/esm/index.js',
  'node_modules/@capacitor/device/dist/esm/web.js',
  'src/app/home/onboarding/onboarding.page.ts',
];

const file = join(ROOT, 'dist/app/browser/index.html');
const page = readFileSync(file, 'utf8');
const { outputs } = JSON.parse(readFileSync(join(ROOT, 'dist/app/stats.json'), 'utf8'));

const styles = page.match(/<link rel="stylesheet"[^>]*>/g) ?? [];
const scripts = [...page.matchAll(/<script src="([^"]+)"/g)].map((match) => match[1]);
if (!styles.length || !scripts.length || !page.includes('<app-root>')) fail('index.html is not built as expected');

const chunks = LOADED_AT_START.map(
  (source) =>
    Object.keys(outputs).find((name) => name.endsWith('.js') && outputs[name].inputs[source]) ??
    fail(`no chunk holds ${source}`),
);
const preloads = [...withImports([...scripts, ...chunks])].map((name) => `<link rel="modulepreload" href="${name}">`);

// A style sheet in the page's head holds back the first paint. It moves behind the splash, which needs none.
const changed = [...styles, ...(page.match(/<link rel="modulepreload"[^>]*>/g) ?? [])]
  .reduce((text, link) => text.replace(link, ''), page)
  .replace('</head>', () => `${preloads.join('')}</head>`)
  .replace('<app-root>', () => `${styles.join('')}<app-root>`);
writeFileSync(file, changed);

function withImports(names, found = new Set()) {
  for (const name of names) {
    if (found.has(name) || !outputs[name]) continue;
    found.add(name);
    withImports(
      outputs[name].imports.filter(({ kind }) => kind === 'import-statement').map(({ path }) => path),
      found,
    );
  }
  return found;
}

function fail(reason) {
  console.error(`early-paint: ${reason}. Correct scripts/early-paint.mjs.`);
  process.exit(1);
}
