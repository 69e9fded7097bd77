// Holds the rules that open ARCHITECTURE.md: which folder may import which, and that nothing imports in a circle.
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join, posix } from 'node:path';

import ts from 'typescript';

import { ROOT, filesBelow } from './tools.mjs';

const APP = 'src/app/';

/** The folders of core/, lowest first. What lies in core/ itself is open to all of them. */
const CORE_ORDER = [
  ['constants', 'labels', 'platform', 'util'],
  ['crash', 'flows', 'language', 'master', 'navigation', 'permissions', 'session', 'settings', 'storage'],
  ['notices', 'translate', 'ui'],
  ['http'],
  ['device', 'requests'],
];

/** The layers, lowest first; a file belongs to the first that fits its path below src/app. */
const LAYERS = [
  { name: 'core/', fits: /^core\// },
  { name: 'shared/', fits: /^shared\// },
  { name: 'visits/', fits: /^visits\// },
  { name: "a feature's data/", fits: /^([^/]+\/data|signin\/auth|forms\/(model|rules))\// },
  { name: 'a feature', fits: /^(?!start-up\/|routes\/)[^/]+\// },
  { name: 'start-up/ and routes/', fits: /^/ },
];
const FEATURE = 4;
/** Modals, widgets and what opens something (open-*.ts). */
const OPEN_TO_FEATURES = /\.(modal|component)\.ts$|\/widgets\/|\/open-[^/]+\.ts$/;

const files = [...filesBelow('src/app'), ...filesBelow('sandbox')].filter(
  (file) => file.endsWith('.ts') && !file.endsWith('.spec.ts'),
);
const problems = [];
const graph = new Map();

for (const file of files) {
  if (file.startsWith(`${APP}core/`) && coreRank(file.slice(APP.length)) < 0) {
    problems.push(`${file}\n  lies in a folder of core/ that scripts/check-imports.mjs doesn't list.`);
  }
  graph.set(file, []);
  for (const { specifier, line } of importsOf(file)) {
    if (!specifier.startsWith('.') || specifier.includes('/node_modules/')) continue;
    const target = resolve(file, specifier);
    if (target) graph.get(file).push(target);
    const reason = target ? breach(file, target) : 'it does not exist';
    if (reason) problems.push(`${file}:${line}\n  must not import "${specifier}": ${reason}.`);
  }
}
for (const circle of circles()) problems.push(`Import circle:\n  ${circle.join('\n  → ')}`);

if (problems.length) console.error(problems.join('\n'));
console.log(`Imports: ${files.length} files, ${problems.length} problems.`);
process.exit(problems.length ? 1 : 0);

/** Why `file` must not import `target`; nothing when it may. */
function breach(file, target) {
  if (!file.startsWith(APP)) return undefined;
  if (!target.startsWith(APP)) return 'it lies outside the app';
  const [from, to] = [file, target].map((path) => path.slice(APP.length));
  const [own, other] = [from, to].map((path) => LAYERS.findIndex(({ fits }) => fits.test(path)));
  if (other > own) return `${LAYERS[other].name} lies above ${LAYERS[own].name}`;
  // Type files hold no code, so inside core/ every folder may read them.
  if (own === 0 && !to.endsWith('.types.ts') && coreRank(to) > coreRank(from)) return 'it comes later in core/';
  if (other !== FEATURE || own !== FEATURE || from.split('/')[0] === to.split('/')[0]) return undefined;
  if (from.endsWith('.routes.ts')) return undefined;
  if (to.endsWith('.page.ts')) return 'only a route table imports a page of another feature';
  return OPEN_TO_FEATURES.test(to) ? undefined : 'of another feature only its data/, modals and widgets may be used';
}

function coreRank(path) {
  const [, folder, below] = path.split('/');
  return below ? CORE_ORDER.findIndex((folders) => folders.includes(folder)) : 0;
}

/** Imports of types and those made on first use count like any other, and so do a component's template and styles. */
function importsOf(file) {
  const text = readFileSync(join(ROOT, file), 'utf8');
  const lineAt = (position) => text.slice(0, position).split('\n').length;
  const drawn = [...text.matchAll(/\b(?:templateUrl|styleUrls?): *(\[[^\]]*\]|'[^']*')/g)].flatMap(
    ({ 1: list, index }) =>
      [...list.matchAll(/'([^']*)'/g)].map(({ 1: specifier }) => ({ specifier, line: lineAt(index) })),
  );
  const imported = ts.preProcessFile(text).importedFiles.map(({ fileName, pos }) => ({
    specifier: fileName,
    line: lineAt(pos),
  }));
  return [...imported, ...drawn];
}

function resolve(file, specifier) {
  const base = posix.join(dirname(file), specifier);
  return [base, `${base}.ts`, `${base}/index.ts`].find((path) => /\.\w+$/.test(path) && existsSync(join(ROOT, path)));
}

function circles() {
  const found = [];
  const done = new Set();
  const path = [];
  const walk = (file) => {
    const at = path.indexOf(file);
    if (at >= 0) found.push([...path.slice(at), file]);
    if (at >= 0 || done.has(file)) return;
    path.push(file);
    for (const next of graph.get(file) ?? []) walk(next);
    path.pop();
    done.add(file);
  };
  for (const file of graph.keys()) walk(file);
  return found;
}
