import type { Routes } from '@angular/router';

import { KEEPS_CHOICES } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';

/** Part of the main table; all paths are top-level ones. */
export const consultationsRoutes: Routes = [
  {
    path: 'consult-now-pat-select',
    canActivate: [LoggedInGuard],
    children: [
      {
        path: '',
        data: KEEPS_CHOICES,
        loadComponent: () => import('./onspot/consult-now-pat-select.page').then((m) => m.ConsultNowPatSelectPage),
      },
      {
        path: 'consult-now-connect',
        children: [
          {
            path: '',
            loadComponent: () => import('./samples/consult-now-connect.page').then((m) => m.ConsultNowConnectPage),
          },
          {
            path: 'consult-now-payment',
            children: [
              {
                path: '',
                loadComponent: () => import('./samples/consult-now-payment.page').then((m) => m.ConsultNowPaymentPage),
              },
              {
                path: 'consult-now-appt-dtl',
                loadComponent: () => import('./samples/consult-now-appt-dtl.page').then((m) => m.ConsultNowApptDtlPage),
              },
            ],
          },
        ],
      },
      {
        path: 'consult-now-status',
        loadComponent: () => import('./samples/consult-now-status.page').then((m) => m.ConsultNowStatusPage),
      },
    ],
  },
  {
    path: 'phone-consult',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('./phone/phone-consult.page').then((m) => m.PhoneConsultPage),
  },
];
