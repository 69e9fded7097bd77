// Holds the layers of the app: a file imports its own layer and lower ones, and nothing imports in a circle.
import { existsSync, readFileSync } from 'node:fs';
import { dirname, join, posix } from 'node:path';

import ts from 'typescript';

import { ROOT, filesBelow } from './tools.mjs';

/**
 * The layers, lowest first. For each file the longest path that fits counts; a path that ends in "/"
 * stands for all below it. Features and start-up open each other's pages and share one layer.
 */
const LAYERS = [
  {
    name: '0, data and pure functions',
    paths: [
      'core/environment.ts',
      'core/start-up/timings.ts',
      'core/util/',
      'core/platform/',
      'shared/constants/',
      'shared/charts/',
      'shared/labels/',
    ],
  },
  { name: 'rules open to all services', paths: ['appointments/data/policy-window.ts'] },
  {
    name: '1, state',
    paths: [
      'core/start-up/start-up-signals.ts',
      'core/storage/',
      'core/permissions/',
      'core/crash/',
      'core/settings/',
      'core/session/session.store.ts',
      'core/session/saved-login.store.ts',
      'core/session/search-history.ts',
      'core/session/linked-patients.ts',
      'core/session/session-events.ts',
      'core/language/',
      'core/device/biometric.ts',
      'core/master/master-data.state.ts',
      'core/master/facilities.ts',
      'core/master/practitioners.ts',
      'core/master/master-names.ts',
      'core/master/package-catalogue.ts',
      'core/flows/',
      'core/navigation/',
    ],
  },
  {
    name: '2, presentation',
    paths: [
      'shared/translate/',
      'shared/pipes/',
      'shared/inputs/',
      'shared/widgets/',
      'shared/directives/',
      'shared/prompts/',
      'shared/patient-card/',
      'shared/language/',
      'core/ui/',
      'core/notices/',
    ],
  },
  { name: '3, request pipeline', paths: ['core/http/'] },
  {
    name: '4, services with requests or device work',
    paths: [
      'core/device/',
      'core/session/preferences.service.ts',
      'core/session/slot-holds.service.ts',
      'core/master/',
      'core/requests/',
    ],
  },
  { name: 'sign-in service', paths: ['signin/auth/'] },
  { name: 'data of booking and appointments', paths: ['booking/data/', 'booking/entry-rule.ts', 'appointments/data/'] },
  { name: 'typed prompt', paths: ['prompt/'] },
  { name: 'family', paths: ['family/'] },
  { name: 'discovery', paths: ['discovery/'] },
  { name: '5, start-up and features', paths: ['core/start-up/', 'core/routes/', 'shared/resolvers/', ''] },
];

/** Folders whose every file must stand in the table above. */
const LISTED_FOLDERS = ['core/', 'shared/'];

const APP = 'src/app/';
const files = filesBelow('src/app').filter((file) => file.endsWith('.ts') && !file.endsWith('.spec.ts'));
const problems = [];
const graph = new Map();

for (const file of files) {
  const own = layerOf(file);
  if (own === undefined) {
    problems.push(`${file}\n  has no layer. Put it into a listed folder, or list it in scripts/check-imports.mjs.`);
    continue;
  }
  const needed = [];
  for (const { specifier, kind, line } of importsOf(file)) {
    if (!specifier.startsWith('.')) continue;
    const target = resolve(file, specifier);
    if (!target?.startsWith(APP)) {
      problems.push(
        `${file}:${line}\n  imports "${specifier}", which ${target ? 'lies outside the app' : 'does not exist'}.`,
      );
      continue;
    }
    if (kind === 'static') needed.push(target);
    const other = layerOf(target);
    if (other !== undefined && other > own) {
      problems.push(
        `${file}:${line}\n  belongs to layer "${LAYERS[own].name}" and must not import ${target} of layer "${LAYERS[other].name}".`,
      );
    }
  }
  graph.set(file, needed);
}
for (const circle of circles()) problems.push(`Import circle:\n  ${circle.join('\n  → ')}`);

if (problems.length) console.error(problems.join('\n'));
console.log(`Imports: ${files.length} files, ${problems.length} problems.`);
process.exit(problems.length ? 1 : 0);

/** Type files hold no code, so any layer may read them. */
function layerOf(file) {
  if (file.endsWith('.types.ts')) return 0;
  const path = file.slice(APP.length);
  let best = { length: -1, layer: undefined };
  LAYERS.forEach(({ paths }, layer) => {
    for (const prefix of paths) {
      const fits = prefix === '' || prefix.endsWith('/') ? path.startsWith(prefix) : path === prefix;
      if (fits && prefix.length > best.length) best = { length: prefix.length, layer };
    }
  });
  return best.length === 0 && LISTED_FOLDERS.some((folder) => path.startsWith(folder)) ? undefined : best.layer;
}

/** `kind`: "static" is needed at once, "lazy" is an `import()`, "type" leaves no trace in the built app. */
function importsOf(file) {
  const source = ts.createSourceFile(file, readFileSync(join(ROOT, file), 'utf8'), ts.ScriptTarget.Latest);
  const found = [];
  const add = (node, specifier, kind) =>
    found.push({
      specifier: specifier.text,
      kind,
      line: source.getLineAndCharacterOfPosition(node.getStart(source)).line + 1,
    });
  const visit = (node) => {
    if (ts.isImportDeclaration(node))
      add(node, node.moduleSpecifier, isTypeImport(node.importClause) ? 'type' : 'static');
    else if (ts.isExportDeclaration(node) && node.moduleSpecifier) {
      add(node, node.moduleSpecifier, node.isTypeOnly ? 'type' : 'static');
    } else if (
      ts.isCallExpression(node) &&
      node.expression.kind === ts.SyntaxKind.ImportKeyword &&
      node.arguments[0] &&
      ts.isStringLiteralLike(node.arguments[0])
    ) {
      add(node, node.arguments[0], 'lazy');
    }
    ts.forEachChild(node, visit);
  };
  visit(source);
  return found;
}

function isTypeImport(clause) {
  if (!clause) return false;
  if (clause.isTypeOnly) return true;
  const names = clause.namedBindings;
  return (
    !clause.name &&
    !!names &&
    ts.isNamedImports(names) &&
    names.elements.length > 0 &&
    names.elements.every((e) => e.isTypeOnly)
  );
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
