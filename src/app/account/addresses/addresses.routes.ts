import type { Routes } from '@angular/router';

import { LoggedInGuard } from '../../core/navigation/logged-in.guard';

/** One member's addresses, and beside them the form for a new one. They stand at several places of the app. */
export const manageAddressRoutes = (path: string): Routes => [
  { path, loadComponent: () => import('./manage-address.page').then((m) => m.ManageAddressPage) },
  {
    path: 'manage-address-form',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./manage-address-form.page').then((m) => m.ManageAddressFormPage),
  },
];

export const addressesRoutes: Routes = [
  {
    path: 'saved-addresses',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./saved-addresses.page').then((m) => m.SavedAddressesPage),
  },
  ...manageAddressRoutes('manage-address'),
];
