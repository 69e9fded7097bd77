import type { Routes } from '@angular/router';

import { KEEPS_ANSWERS } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';

/** Below "/ask-your-doc". The parent has no page, so each child takes the whole screen. */
export const askDoctorRoutes: Routes = [
  {
    path: '',
    canActivate: [LoggedInGuard],
    children: [
      { path: '', loadComponent: () => import('./ask-your-doc.page').then((m) => m.AskYourDocPage) },
      {
        path: 'ask-your-doc-newchat',
        data: KEEPS_ANSWERS,
        loadComponent: () => import('./ask-your-doc-newchat.page').then((m) => m.AskYourDocNewchatPage),
      },
      {
        path: 'ask-your-doc-view-message',
        loadComponent: () => import('./ask-your-doc-view-message.page').then((m) => m.AskYourDocViewMessagePage),
      },
    ],
  },
];
