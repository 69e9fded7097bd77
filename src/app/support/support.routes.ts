import type { Routes } from '@angular/router';

import { KEEPS_ANSWERS } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';
import { samplePackages } from '../packages/samples/samples.routes';

const hospitalInformation = {
  path: 'hospital-information',
  children: [
    {
      path: '',
      loadComponent: () => import('./about/hospital-information.page').then((m) => m.HospitalInformationPage),
    },
    samplePackages,
  ],
};

/** Part of the main table; all paths are top-level ones. */
export const supportRoutes: Routes = [
  {
    path: 'notifications',
    canActivate: [LoggedInGuard],
    children: [
      { path: '', loadComponent: () => import('./notifications/notifications.page').then((m) => m.NotificationsPage) },
      {
        path: 'report-details',
        loadComponent: () => import('../reports/details/report-details.page').then((m) => m.ReportDetailsPage),
      },
    ],
  },
  {
    path: 'my-services',
    canActivate: [LoggedInGuard],
    children: [
      { path: '', loadComponent: () => import('./requests/my-services.page').then((m) => m.MyServicesPage) },
      {
        path: 'service-request-detail',
        loadComponent: () => import('./requests/service-request-detail.page').then((m) => m.ServiceRequestDetailPage),
      },
    ],
  },
  {
    path: 'my-service-request',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./requests/my-service-request.page').then((m) => m.MyServiceRequestPage),
  },
  {
    path: 'my-service-request-form',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('./requests/my-service-request-form.page').then((m) => m.MyServiceRequestFormPage),
  },
  {
    path: 'enquiry',
    data: KEEPS_ANSWERS,
    loadComponent: () => import('./enquiry/enquiry.page').then((m) => m.EnquiryPage),
  },
  {
    path: 'contact-us',
    children: [
      { path: '', loadComponent: () => import('./about/contact-us.page').then((m) => m.ContactUsPage) },
      hospitalInformation,
    ],
  },
  hospitalInformation,
  {
    path: 'hospital-details',
    loadComponent: () => import('./about/hospital-details.page').then((m) => m.HospitalDetailsPage),
  },
  {
    path: 'complaints-support',
    loadComponent: () => import('./complaints/complaints-support.page').then((m) => m.ComplaintsSupportPage),
  },
  {
    path: 'complaint-details',
    loadComponent: () => import('./complaints/complaint-details.page').then((m) => m.ComplaintDetailsPage),
  },
  {
    path: 'new-complaint-request',
    loadComponent: () => import('./complaints/new-complaint-request.page').then((m) => m.NewComplaintRequestPage),
  },
];
