import type { Routes } from '@angular/router';

import { KEEPS_CHOICES } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';

const practitioners = {
  path: 'health-package-pract',
  canActivate: [LoggedInGuard],
  data: KEEPS_CHOICES,
  loadComponent: () => import('./practitioner/health-package-pract.page').then((m) => m.HealthPackagePractPage),
};

/** Part of the main table; all paths are top-level ones. */
export const packagesRoutes: Routes = [
  {
    path: 'health-package',
    children: [
      { path: '', loadComponent: () => import('./list/health-package-list.page').then((m) => m.HealthPackageListPage) },
      {
        path: 'health-package-dtl',
        children: [
          {
            path: '',
            data: KEEPS_CHOICES,
            loadComponent: () => import('./detail/health-package-detail.page').then((m) => m.HealthPackageDetailPage),
          },
          {
            path: 'health-package-slot',
            canActivate: [LoggedInGuard],
            data: KEEPS_CHOICES,
            loadComponent: () => import('./booking/health-package-slot.page').then((m) => m.HealthPackageSlotPage),
          },
          practitioners,
        ],
      },
    ],
  },
  practitioners,
  {
    path: 'health-package-directives',
    loadComponent: () => import('./list/health-package-directives.page').then((m) => m.HealthPackageDirectivesPage),
  },
  {
    path: 'my-packages',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./mine/my-packages.page').then((m) => m.MyPackagesPage),
  },
];
