import { type Routes, mapToResolve } from '@angular/router';

import { manageAddressRoutes } from '../account/addresses/addresses.routes';
import { TaskResolver } from '../care-plans/data/task.resolver';
import { KEEPS_ANSWERS } from '../core/navigation/keeps-choices';
import { LinkedPatientGuard } from './data/linked-patient.guard';

const recordDetails = () => import('./details/health-record-summary.page').then((m) => m.HealthRecordSummaryPage);
const reportDetails = () => import('../reports/details/report-details.page').then((m) => m.ReportDetailsPage);

/** Below the tab "healthrecords". `data/addresses.ts` makes the addresses of all that a page opens. */
export const recordsRoutes: Routes = [
  { path: '', loadComponent: () => import('./tab/health-records.page').then((m) => m.HealthRecordsPage) },
  { path: 'v1/:patientId', canActivate: [LinkedPatientGuard], data: KEEPS_ANSWERS, loadComponent: recordDetails },
  {
    path: 'records/:patientId',
    canActivate: [LinkedPatientGuard],
    children: [
      { path: '', loadComponent: () => import('./overview/patient-view.page').then((m) => m.PatientViewPage) },
      { path: 'details', data: KEEPS_ANSWERS, loadComponent: recordDetails },
      {
        path: 'careplans',
        loadChildren: () => import('../care-plans/care-plans.routes').then((m) => m.carePlansRoutes),
      },
      { path: 'report-details', loadComponent: reportDetails },
      {
        path: 'visit-details',
        children: [
          { path: '', loadComponent: () => import('./visit/visit-details.page').then((m) => m.VisitDetailsPage) },
          { path: 'visit-report-details', loadComponent: reportDetails },
          {
            path: 'view-chat-transcript',
            children: [
              { path: '', loadComponent: () => import('./visit/view-chat.page').then((m) => m.ViewChatPage) },
              { path: 'visit-report-details', loadComponent: reportDetails },
            ],
          },
        ],
      },
      {
        path: 'task-details/:taskId',
        data: KEEPS_ANSWERS,
        resolve: { details: mapToResolve(TaskResolver) },
        loadComponent: () => import('../care-plans/task/task-details.page').then((m) => m.TaskDetailsPage),
      },
    ],
  },
  ...manageAddressRoutes('manageAddress'),
];
