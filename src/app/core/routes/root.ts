import type { Route, Routes } from '@angular/router';

/** The sign-in page's place. One record for every path and table, so that the page outlives a change of tables. */
export const SIGN_IN: Route = {
  path: '',
  pathMatch: 'full',
  loadComponent: () => import('../start-up/logo.page').then((m) => m.LogoPage),
};

/** What the router knows from the first moment on. */
export const rootRoutes: Routes = [
  { path: 'app', pathMatch: 'full', redirectTo: 'app/home' },
  { path: 'app/home', loadComponent: () => import('../start-up/greeting.page').then((m) => m.GreetingPage) },
  SIGN_IN,
];
