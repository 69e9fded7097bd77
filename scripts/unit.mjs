// `npm run unit -- --include 'src/app/core/http/**'` compiles and runs the tests of one folder.
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT } from './tools.mjs';

// The test builder takes every file that fits for a test.
const args = process.argv.slice(2).map((arg) => arg.replace(/\/\*\*(\/\*)?$/, '/**/*.spec.ts'));

// It also compiles every spec that its tsconfig names, whichever of them it runs.
const specs = includedPatterns(args).map(specsAround);
const narrowConfig = `out/tsconfig.unit-${process.pid}.json`;
if (specs.length) {
  const include = ['src/test-setup.ts', ...specs].map((pattern) => `../${pattern}`);
  mkdirSync(join(ROOT, 'out'), { recursive: true });
  writeFileSync(join(ROOT, narrowConfig), JSON.stringify({ extends: '../tsconfig.spec.json', include }));
  args.push(`--ts-config=${narrowConfig}`);
}

const { status } = spawnSync(process.execPath, ['node_modules/@angular/cli/bin/ng.js', 'test', ...args], {
  cwd: ROOT,
  env: { ...process.env, TZ: 'UTC' },
  stdio: 'inherit',
});
rmSync(join(ROOT, narrowConfig), { force: true });
process.exit(status ?? 1);

/** `--include a` and `--include=a`, any number of times. */
function includedPatterns(words) {
  return words.flatMap((word) => word.split(/(?<=^--include)=/)).filter((_, at, all) => all[at - 1] === '--include');
}

/** A pattern that a tsconfig understands, for at least the specs that `pattern` means. */
function specsAround(pattern) {
  const plainPart = pattern.replace(/\/?[^/]*[*?{([!].*$/, '');
  if (!plainPart.startsWith('src/') || !existsSync(join(ROOT, plainPart))) return 'src/**/*.spec.ts';
  return plainPart.endsWith('.ts') ? plainPart.replace(/(\.spec)?\.ts$/, '.spec.ts') : `${plainPart}/**/*.spec.ts`;
}
