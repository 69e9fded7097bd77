import type { Route } from '@angular/router';

/** Below every address of the page about the clinics. */
export const samplePackages: Route = {
  path: 'packages',
  children: [
    { path: '', loadComponent: () => import('./packages.page').then((m) => m.PackagesPage) },
    {
      path: 'package-details',
      loadComponent: () => import('./package-details.page').then((m) => m.PackageDetailsPage),
    },
  ],
};
