// The build's scripts, by the builder's own statistics.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT } from './tools.mjs';

export const BUILT = join(ROOT, 'dist/app/browser');
export const STATS = join(BUILT, '../stats.json');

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

export class Chunks {
  constructor() {
    this.outputs = JSON.parse(readFileSync(STATS, 'utf8')).outputs;
    this.names = Object.keys(this.outputs).filter((name) => name.endsWith('.js'));
  }

  sources(name) {
    const { inputs } = this.outputs[name];
    return Object.keys(inputs).filter((source) => inputs[source].bytesInOutput);
  }

  holding(source) {
    const found = this.names.find((name) => this.outputs[name].inputs[source]);
    if (!found) throw new Error(`No chunk holds ${source}. Correct scripts/chunks.mjs.`);
    return found;
  }

  /** With all that they import at once. */
  withImports(names, found = new Set()) {
    for (const name of names) {
      if (found.has(name) || !this.outputs[name]) continue;
      found.add(name);
      this.withImports(this.imported(name, 'import-statement'), found);
    }
    return found;
  }

  imported(name, kind) {
    return this.outputs[name].imports.filter((one) => one.kind === kind).map(({ path }) => path);
  }

  /** `scripts`: those that index.html names. */
  loadedAtStart(scripts) {
    return this.withImports([...scripts, ...LOADED_AT_START.map((source) => this.holding(source))]);
  }
}
