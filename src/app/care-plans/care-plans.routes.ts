import type { Routes } from '@angular/router';

/** The list, and below it each plan by its route id. */
export const carePlansRoutes: Routes = [
  { path: '', loadComponent: () => import('./list/careplans.page').then((m) => m.CareplansPage) },
  {
    path: ':careplanId',
    children: [
      { path: '', loadComponent: () => import('./details/careplan-details.page').then((m) => m.CareplanDetailsPage) },
      {
        path: 'parameters',
        loadComponent: () => import('./parameters/careplan-parameters.page').then((m) => m.CareplanParametersPage),
      },
      {
        path: 'report-details',
        loadComponent: () => import('../reports/details/report-details.page').then((m) => m.ReportDetailsPage),
      },
    ],
  },
];
