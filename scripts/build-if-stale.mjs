// The browser tests run on the production build; this makes it when the sources are newer. With "gallery", makes that.
import { spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT, filesBelow, installPackages } from './tools.mjs';

installPackages();

const isGallery = process.argv[2] === 'gallery';
const [folder, ...command] = isGallery
  ? ['dist/gallery', 'npx', 'ng', 'build', '--configuration', 'production,gallery']
  : ['dist/app', 'npm', 'run', 'build'];
const built = join(ROOT, folder, 'browser/index.html');
const sources = [
  ...filesBelow('src'),
  ...(isGallery ? filesBelow('sandbox/data') : []),
  'angular.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
];
const newest = Math.max(...sources.map((file) => statSync(join(ROOT, file)).mtimeMs));

if (!existsSync(built) || statSync(built).mtimeMs < newest) {
  process.exit(spawnSync(command[0], command.slice(1), { cwd: ROOT, stdio: 'inherit' }).status ?? 1);
}
