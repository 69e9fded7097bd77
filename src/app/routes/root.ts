import type { Route, Routes } from '@angular/router';

/** One record for every path and table, so that the page outlives a change of tables. */
export const SIGN_IN: Route = {
  path: '',
  pathMatch: 'full',
  loadComponent: () => import('../signin/signin.page').then((m) => m.SigninPage),
};

/** The tab shell with the home page. */
export const loadTabRoutes = () => import('../home/shell/tabs.routes').then((m) => m.tabRoutes);

/** What the router knows from the first moment on. */
export const rootRoutes: Routes = [
  { path: 'app', loadChildren: loadTabRoutes },
  {
    path: 'onboarding',
    loadComponent: () => import('../home/onboarding/onboarding.page').then((m) => m.OnboardingPage),
  },
  SIGN_IN,
];
