// The page runs its own scripts only. A maps library from elsewhere, as the deployment names it, is the one exception.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

import { ROOT } from './tools.mjs';

const { MAPS_SCRIPT_URL } = JSON.parse(readFileSync(join(ROOT, 'src/app/core/deployment.json'), 'utf8'));
if (MAPS_SCRIPT_URL) {
  const file = join(ROOT, 'dist/app/browser/index.html');
  const page = readFileSync(file, 'utf8');
  const own = "script-src 'self'";
  if (!page.includes(own)) {
    console.error('allow-maps: the built index.html has no content policy for scripts.');
    process.exit(1);
  }
  writeFileSync(file, page.replace(own, `${own} ${new URL(MAPS_SCRIPT_URL).origin}`));
}
