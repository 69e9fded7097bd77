import { runInNewContext } from 'node:vm';

import { build, type Plugin } from 'esbuild';

/** Files of the app that the tables read; the pages themselves need a browser. */
const READ = /(\.routes|\/(routes\/\w+|root|environment|addresses|keeps-choices)|\.json)$/;

/** Every import gives something to call, which answers with an empty list. */
const NOTHING = 'module.exports = Object.create(new Proxy({}, { get: () => () => [] }))';

const tablesAlone: Plugin = {
  name: 'tables-alone',
  setup({ onResolve, onLoad }) {
    onResolve({ filter: /./ }, ({ path }) => (READ.test(path) ? undefined : { path, namespace: 'nothing' }));
    onLoad({ filter: /./, namespace: 'nothing' }, () => ({ contents: NOTHING }));
  },
};

/** Every address that the app's route tables know. */
export async function knownAddresses(): Promise<string[]> {
  const contents = `
    import { addressesOf } from './src/testing/addresses';
    import { lazyRoutes } from './src/app/routes/lazy';
    import { rootRoutes } from './src/app/routes/root';
    export const found = addressesOf([...lazyRoutes, ...rootRoutes]);`;
  const { outputFiles } = await build({
    stdin: { contents, resolveDir: '.', loader: 'ts' },
    bundle: true,
    write: false,
    globalName: 'tables',
    plugins: [tablesAlone],
  });
  // The environment reads the address that served the app.
  return runInNewContext(`${outputFiles[0].text}; tables.found`, { location: {} }) as Promise<string[]>;
}
