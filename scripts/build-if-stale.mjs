// The browser tests run on the production build; this makes it when the sources are newer.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT, filesBelow, installPackages } from './tools.mjs';

installPackages();

const built = join(ROOT, 'dist/app/browser/index.html');
const sources = [...filesBelow('src'), 'angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.app.json'];
const newest = Math.max(...sources.map((file) => statSync(join(ROOT, file)).mtimeMs));

if (!existsSync(built) || statSync(built).mtimeMs < newest) {
  process.exit(spawnSync('npm', ['run', 'build'], { cwd: ROOT, stdio: 'inherit' }).status ?? 1);
}
