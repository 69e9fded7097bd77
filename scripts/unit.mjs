// `npm run unit -- --include 'src/app/core/http/**'` runs the tests of one folder.
import { spawnSync } from 'node:child_process';

import { ROOT } from './tools.mjs';

// The test builder takes every file that fits for a test.
const args = process.argv.slice(2).map((arg) => arg.replace(/\/\*\*(\/\*)?$/, '/**/*.spec.ts'));
const { status } = spawnSync(process.execPath, ['node_modules/@angular/cli/bin/ng.js', 'test', ...args], {
  cwd: ROOT,
  env: { ...process.env, TZ: 'UTC' },
  stdio: 'inherit',
});
process.exit(status ?? 1);
