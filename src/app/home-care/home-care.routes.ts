import type { Routes } from '@angular/router';

import { KEEPS_CHOICES } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';

/** Part of the main table; all paths are top-level ones. */
export const homeCareRoutes: Routes = [
  {
    path: 'home-care-service-location',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () =>
      import('./location/home-care-service-location.page').then((m) => m.HomeCareServiceLocationPage),
  },
  {
    path: 'home-care-service-list',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./groups/home-care-service-list.page').then((m) => m.HomeCareServiceListPage),
  },
  {
    path: 'home-care-service-list-details',
    canActivate: [LoggedInGuard],
    loadComponent: () =>
      import('./groups/home-care-service-list-details.page').then((m) => m.HomeCareServiceListDetailsPage),
  },
  {
    path: 'home-care-schedule-consultation',
    canActivate: [LoggedInGuard],
    loadComponent: () =>
      import('./consultation/home-care-schedule-consultation.page').then((m) => m.HomeCareScheduleConsultationPage),
  },
  {
    path: 'home-care-service-dtl',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./catalogue/home-care-catalog.page').then((m) => m.HomeCareCatalogPage),
  },
  {
    path: 'homr-care-slots',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./slots/home-care-slots.page').then((m) => m.HomeCareSlotsPage),
  },
  {
    path: 'home-care-recurring-preference',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () =>
      import('./recurring/home-care-recurring-preference.page').then((m) => m.HomeCareRecurringPreferencePage),
  },
  {
    path: 'home-care-service-summary',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./summary/home-care-summary.page').then((m) => m.HomeCareSummaryPage),
  },
  {
    path: 'home-care-task-info',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./tasks/home-care-task-info.page').then((m) => m.HomeCareTaskInfoPage),
  },
  {
    path: 'about-home-care',
    loadComponent: () => import('./info/about-home-care.page').then((m) => m.AboutHomeCarePage),
  },
  { path: 'home-services', loadComponent: () => import('./info/home-service.page').then((m) => m.HomeServicePage) },
  {
    path: 'home-service-with-location',
    loadComponent: () => import('./info/home-service-with-location.page').then((m) => m.HomeServiceWithLocationPage),
  },
  {
    path: 'home-servicedtl-with-location',
    loadComponent: () =>
      import('./info/home-servicedtl-with-location.page').then((m) => m.HomeServicedtlWithLocationPage),
  },
  {
    path: 'home-care-service-type',
    loadComponent: () => import('./samples/home-care-service-type.page').then((m) => m.HomeCareServiceTypePage),
  },
  {
    path: 'home-care-appointment-details',
    loadComponent: () =>
      import('./samples/home-care-appointment-details.page').then((m) => m.HomeCareAppointmentDetailsPage),
  },
];
