import type { Routes } from '@angular/router';
import { manageAddressRoutes } from '../../account/addresses/addresses.routes';
import { environment } from '../../core/environment';
import { DashboardPage } from '../dashboard/dashboard.page';
import { LoggedInGuard } from '../../core/navigation/logged-in.guard';
import { TabsPage } from './tabs.page';

/** The home page of builds whose home isn't drawn from the configuration. */
const fixedHome: Routes = [
  { path: '', loadComponent: () => import('../legacy/home.page').then((m) => m.HomePage) },
  {
    path: 'emergency',
    loadComponent: () => import('../../consultations/samples/emergency.page').then((m) => m.EmergencyPage),
  },
];

/** Below "/app". The home page comes with the shell, so that a signed-in start waits for one download only. */
export const tabRoutes: Routes = [
  {
    path: '',
    component: TabsPage,
    children: [
      { path: '', pathMatch: 'full', redirectTo: '/app/home' },
      environment.DYNAMICDASHBOARD ? { path: 'home', component: DashboardPage } : { path: 'home', children: fixedHome },
      { path: 'home_old', children: fixedHome },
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
      {
        path: 'contact',
        loadComponent: () => import('../../support/about/contact-us.page').then((m) => m.ContactUsPage),
      },
      ...manageAddressRoutes('manage-address'),
    ],
  },
];
