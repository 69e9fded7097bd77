import { Routes } from '@angular/router';

export const appRoutes: Routes = [
  { path: '', pathMatch: 'full', loadComponent: () => import('./core/start-up/logo.page').then((m) => m.LogoPage) },
];
