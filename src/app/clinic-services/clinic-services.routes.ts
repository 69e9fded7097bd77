import type { Routes } from '@angular/router';

import { KEEPS_CHOICES } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';

/** Part of the main table; all paths are top-level ones. */
export const clinicServicesRoutes: Routes = [
  {
    path: 'doctor-service-list',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./recommended/doctor-service-list.page').then((m) => m.DoctorServiceListPage),
  },
  {
    path: 'doc-rec-service-slots',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./recommended/doc-rec-service-slots.page').then((m) => m.DocRecServiceSlotsPage),
  },
  {
    path: 'doc-rec-service-review',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./recommended/doc-rec-service-review.page').then((m) => m.DocRecServiceReviewPage),
  },
  {
    path: 'doc-rec-service-confirmation',
    canActivate: [LoggedInGuard],
    loadComponent: () =>
      import('./recommended/doc-rec-service-confirmation.page').then((m) => m.DocRecServiceConfirmationPage),
  },
  {
    path: 'service-appt-preview',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./preview/service-appt-preview.page').then((m) => m.ServiceApptPreviewPage),
  },
  {
    path: 'clinic-serv-confirmation',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./preview/clinic-serv-confirmation.page').then((m) => m.ClinicServConfirmationPage),
  },
  {
    path: 'additional-services',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./additional/clinic-add-service.page').then((m) => m.ClinicAddServicePage),
  },
  {
    path: 'express-clinic',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./express/express-clinic.page').then((m) => m.ExpressClinicPage),
  },
];
