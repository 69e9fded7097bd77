// The builder makes hundreds of small scripts, and home alone would ask for 150. This joins what is used together.
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';

import { rolldown } from 'rolldown';

import { ACCOUNT, BUILT, Chunks } from './chunks.mjs';

/** Fetched ahead while the patient signs in. */
const HOME = /^src\/app\/(home\/(dashboard|shell)\/|core\/ui\/question\.component)/;
const PAGES = /^src\/app\/(?!core\/)/;
/** What so many pages share is fetched with the first of them. */
const MANY_PAGES = 6;

const pageFile = join(BUILT, 'index.html');
const page = readFileSync(pageFile, 'utf8');
const [main] = page.match(/main-[\w-]+\.js/);
const chunks = new Chunks();
const groupOf = chooseGroups();

const bundle = await rolldown({ input: join(BUILT, main), preserveEntrySignatures: 'allow-extension' });
const { output } = await bundle.generate({
  minify: { mangle: false, compress: false },
  codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: (id) => groupOf(basename(id)) }] },
  entryFileNames: 'main-[hash].js',
  chunkFileNames: ({ name }) => `${name.replace(/-\w{8}$/, '')}-[hash].js`,
});
await bundle.close();

const outputs = { ...chunks.outputs };
for (const name of output.flatMap(({ moduleIds }) => moduleIds.map((id) => basename(id)))) {
  delete outputs[name];
  rmSync(join(BUILT, name), { force: true });
}
for (const { fileName, code, moduleIds, imports, dynamicImports } of output) {
  writeFileSync(join(BUILT, fileName), code);
  outputs[fileName] = {
    inputs: Object.assign({}, ...moduleIds.map((id) => chunks.outputs[basename(id)]?.inputs)),
    imports: [
      ...imports.map((path) => ({ path, kind: 'import-statement' })),
      ...dynamicImports.map((path) => ({ path, kind: 'dynamic-import' })),
    ],
  };
}
writeFileSync(ACCOUNT, JSON.stringify({ outputs }));
writeFileSync(pageFile, page.replace(main, output[0].fileName));
console.log(`\n${chunks.names.length} scripts are joined to ${output.length}.`);

/** A group imports only from itself and from those before it, so no two scripts wait for each other. */
function chooseGroups() {
  const start = chunks.loadedAtStart([main]);
  const home = chunks.withImports(
    chunks.names.filter((name) => chunks.sources(name).some((source) => HOME.test(source))),
  );
  // What the start itself fetches later, as toasts and plug-ins, must not bring a page along.
  const isOfPages = (name) => !start.has(name) && chunks.sources(name).some((source) => PAGES.test(source));
  const lateParts = [...start]
    .flatMap((name) => chunks.imported(name, 'dynamic-import'))
    .filter((name) => ![...chunks.withImports([name])].some(isOfPages));
  const apart = chunks.withImports(lateParts);

  const pages = new Set(chunks.names.flatMap((name) => chunks.imported(name, 'dynamic-import')));
  const counts = new Map();
  for (const name of [...pages].flatMap((one) => [...chunks.withImports([one])])) {
    counts.set(name, (counts.get(name) ?? 0) + 1);
  }

  return (name) => {
    if (name === main) return null;
    if (start.has(name)) return 'start';
    if (apart.has(name)) return null;
    if (home.has(name)) return 'home';
    return counts.get(name) >= MANY_PAGES ? 'shared' : null;
  };
}
