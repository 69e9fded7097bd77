import type { Routes } from '@angular/router';

/** Below "/app/my-insurance". */
export const sampleInsuranceRoutes: Routes = [
  { path: '', loadComponent: () => import('./my-insurance.page').then((m) => m.MyInsurancePage) },
  { path: 'plan-details', loadComponent: () => import('./plan-details.page').then((m) => m.PlanDetailsPage) },
  {
    path: 'my-request-insurance',
    loadComponent: () => import('./my-request-insurance.page').then((m) => m.MyRequestInsurancePage),
  },
  {
    path: 'eligibility-request-list',
    loadComponent: () => import('./eligibility-request-list.page').then((m) => m.EligibilityRequestListPage),
  },
];
