import type { Route, Routes } from '@angular/router';

/** One record for every path and table, so that the page outlives a change of tables. */
export const SIGN_IN: Route = {
  path: '',
  pathMatch: 'full',
  loadComponent: () => import('../../signin/signin.page').then((m) => m.SigninPage),
};

/** What the router knows from the first moment on. */
export const rootRoutes: Routes = [
  { path: 'app', loadChildren: () => import('../../home/shell/tabs.routes').then((m) => m.tabRoutes) },
  {
    path: 'onboarding',
    loadComponent: () => import('../../home/onboarding/onboarding.page').then((m) => m.OnboardingPage),
  },
  SIGN_IN,
];
