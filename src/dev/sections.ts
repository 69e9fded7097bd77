import type { Routes } from '@angular/router';

/** One entry for each section of the gallery; its page shows as many states as fit. */
export const SECTIONS: Routes = [
  { path: 'device', title: 'Device', loadComponent: () => import('./device.page').then((page) => page.DevicePage) },
];
