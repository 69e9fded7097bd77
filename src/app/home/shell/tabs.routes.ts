import type { Routes } from '@angular/router';
import { manageAddressRoutes } from '../../account/addresses/addresses.routes';
import { DashboardPage } from '../dashboard/dashboard.page';
import { LoggedInGuard } from './logged-in.guard';
import { TabsPage } from './tabs.page';

/** Below "/app". The home page comes with the shell, so that a signed-in start waits for one download only. */
export const tabRoutes: Routes = [
  {
    path: '',
    component: TabsPage,
    children: [
      { path: '', pathMatch: 'full', redirectTo: '/app/home' },
      { path: 'home', component: DashboardPage },
      {
        path: 'home_old',
        children: [
          {
            path: 'emergency',
            loadComponent: () => import('../../consultations/samples/emergency.page').then((m) => m.EmergencyPage),
          },
        ],
      },
      {
        path: 'healthrecords',
        canActivate: [LoggedInGuard],
        loadChildren: () => import('../../records/records.routes').then((m) => m.recordsRoutes),
      },
      {
        path: 'my-insurance',
        loadChildren: () =>
          import('../../account/sample-insurance/sample-insurance.routes').then((m) => m.sampleInsuranceRoutes),
      },
      {
        path: 'account',
        canActivate: [LoggedInGuard],
        loadComponent: () => import('../../account/tab/account.page').then((m) => m.AccountPage),
      },
      ...manageAddressRoutes('manage-address'),
    ],
  },
];
