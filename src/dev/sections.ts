import type { Routes } from '@angular/router';

/** One entry for each section of the gallery; its page shows as many states as fit. */
export const SECTIONS: Routes = [
  { path: 'inputs', title: 'Inputs', loadComponent: () => import('./inputs.page').then((m) => m.InputsPage) },
];
