import type { Routes } from '@angular/router';

/** All that a route table leads to, with its parameters as they stand there: "/appointment-preview/:apptId". */
export async function addressesOf(routes: Routes, above = ''): Promise<string[]> {
  const found = await Promise.all(
    routes.map(async ({ path, children, loadChildren }) => {
      const address = path ? `${above}/${path}` : above;
      const below = children ?? ((await loadChildren?.()) as Routes | undefined);
      return below ? addressesOf(below, address) : [address || '/'];
    }),
  );
  return [...new Set(found.flat())];
}
