import type { Route, Routes } from '@angular/router';
import { SigninPage } from '../signin/signin.page';

/**
 * One record for every path and table, so that the page outlives a change of tables. Every start needs the page; apart
 * from the main script it would come in many small ones, one for each widget that it shares.
 */
export const SIGN_IN: Route = { path: '', pathMatch: 'full', component: SigninPage };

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
