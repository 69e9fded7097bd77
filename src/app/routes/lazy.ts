import { type Router, type Routes, mapToResolve } from '@angular/router';
import { addressesRoutes } from '../account/addresses/addresses.routes';
import { TaskResolver } from '../care-plans/data/task.resolver';
import { clinicServicesRoutes } from '../clinic-services/clinic-services.routes';
import { consultationsRoutes } from '../consultations/consultations.routes';
import { KEEPS_ANSWERS, KEEPS_CHOICES } from '../core/navigation/keeps-choices';
import { LoggedInGuard } from '../core/navigation/logged-in.guard';
import { homeCareRoutes } from '../home-care/home-care.routes';
import { packagesRoutes } from '../packages/packages.routes';
import { supportRoutes } from '../support/support.routes';
import { SIGN_IN } from './root';

const videos = () => import('../home/videos/promotional-video.page').then((m) => m.PromotionalVideoPage);

/** All other pages. They join the table once the first navigation has ended, in front: where a path stands in both, this one counts. */
export const lazyRoutes: Routes = [
  SIGN_IN,
  { ...SIGN_IN, path: 'login' },
  { path: 'book-appointment', loadChildren: () => import('../booking/booking.routes').then((m) => m.bookingRoutes) },
  {
    path: 'find-clinic-spec-doc',
    loadComponent: () => import('../discovery/chooser/find-clinic-spec-doc.page').then((m) => m.FindClinicSpecDocPage),
  },
  {
    path: 'find-doc-common-search',
    loadComponent: () =>
      import('../discovery/search/find-doc-common-search.page').then((m) => m.FindDocCommonSearchPage),
  },
  {
    path: 'find-doc-pract-multipleloc',
    loadComponent: () =>
      import('../discovery/search/find-doc-pract-multipleloc.page').then((m) => m.FindDocPractMultiplelocPage),
  },
  {
    path: 'manage-cards',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../account/cards/manage-cards.page').then((m) => m.ManageCardsPage),
  },
  {
    path: 'preference',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../account/preferences/preference.page').then((m) => m.PreferencePage),
  },
  {
    path: 'my-devices',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../account/devices/my-devices.page').then((m) => m.MyDevicesPage),
  },
  {
    path: 'qr-page',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../account/devices/qr-page.page').then((m) => m.QrPagePage),
  },
  {
    path: 'data-privacy-consent',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../account/consent/data-privacy-consent.page').then((m) => m.DataPrivacyConsentPage),
  },
  {
    path: 'terms-condition',
    loadComponent: () => import('../account/consent/terms-condition.page').then((m) => m.TermsConditionPage),
  },
  {
    path: 'edit-account',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../account/edit/edit-account.page').then((m) => m.EditAccountPage),
  },
  {
    path: 'register-patient',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../family/pages/register-patient.page').then((m) => m.RegisterPatientPage),
  },
  {
    path: 'new-eligibility-request',
    loadComponent: () =>
      import('../account/sample-insurance/new-eligibility-request.page').then((m) => m.NewEligibilityRequestPage),
  },
  {
    path: 'appointment-list',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../appointments/list/appointment-list.page').then((m) => m.AppointmentListPage),
  },
  {
    path: 'awaiting-list',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../appointments/awaiting/awaiting-list.page').then((m) => m.AwaitingListPage),
  },
  {
    path: 'recently-consulted',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../appointments/recent/recently-consulted.page').then((m) => m.RecentlyConsultedPage),
  },
  {
    path: 'linked-patients',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../family/pages/view-linked-patients.page').then((m) => m.ViewLinkedPatientsPage),
  },
  {
    path: 'link-patient',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../family/pages/link-patient.page').then((m) => m.LinkPatientPage),
  },
  {
    path: 'to-link-patients',
    canActivate: [LoggedInGuard],
    data: KEEPS_CHOICES,
    loadComponent: () => import('../family/pages/link-to-patients.page').then((m) => m.LinkToPatientsPage),
  },
  {
    path: 'appointment-preview/:apptId',
    loadComponent: () =>
      import('../appointments/preview/appointment-preview.page').then((m) => m.AppointmentPreviewPage),
  },
  {
    path: 'upload-questionnarie',
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../forms/pages/upload-questionnarie.page').then((m) => m.UploadQuestionnariePage),
  },
  {
    path: 'feedback-form',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../forms/pages/feedback-form.page').then((m) => m.FeedbackFormPage),
  },
  {
    path: 'ask-your-doc',
    loadChildren: () => import('../ask-doctor/ask-doctor.routes').then((m) => m.askDoctorRoutes),
  },
  {
    path: 'pdf-viewer',
    canActivate: [LoggedInGuard],
    // A form with the document may lie beneath it.
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../reports/viewer/pdf-viewer.page').then((m) => m.PdfViewerPage),
  },
  {
    path: 'health-record-summary',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../records/details/health-record-summary.page').then((m) => m.HealthRecordSummaryPage),
  },
  {
    path: 'report-details',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../reports/details/report-details.page').then((m) => m.ReportDetailsPage),
  },
  {
    path: 'appt-summary',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../records/visit/visit-summary.page').then((m) => m.VisitSummaryPage),
  },
  {
    path: 'prescription-details',
    canActivate: [LoggedInGuard],
    loadComponent: () =>
      import('../records/prescriptions/prescription-details.page').then((m) => m.PrescriptionDetailsPage),
  },
  {
    path: 'hr-deposits',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../records/deposits/hr-deposits.page').then((m) => m.HrDepositsPage),
  },
  {
    path: 'vaccines',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../records/vaccines/vaccines.page').then((m) => m.VaccinesPage),
  },
  {
    path: 'vaccine-dose-details',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../records/vaccines/vaccine-dose-details.page').then((m) => m.VaccineDoseDetailsPage),
  },
  {
    path: 'my-uploads',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../reports/documents/my-uploads.page').then((m) => m.MyUploadsPage),
  },
  {
    path: 'careplans',
    canActivate: [LoggedInGuard],
    loadChildren: () => import('../care-plans/care-plans.routes').then((m) => m.carePlansRoutes),
  },
  {
    path: 'careplan-calendar/:id',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../care-plans/calendar/careplan-calendar.page').then((m) => m.CareplanCalendarPage),
  },
  {
    path: 'task-details/:taskId',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    resolve: { details: mapToResolve(TaskResolver) },
    loadComponent: () => import('../care-plans/task/task-details.page').then((m) => m.TaskDetailsPage),
  },
  {
    path: 'manage-policy',
    canActivate: [LoggedInGuard],
    loadComponent: () => import('../account/policies/manage-policy.page').then((m) => m.ManagePolicyPage),
  },
  {
    path: 'manage-policy-detail',
    canActivate: [LoggedInGuard],
    data: KEEPS_ANSWERS,
    loadComponent: () => import('../account/policies/manage-policy-detail.page').then((m) => m.ManagePolicyDetailPage),
  },
  ...addressesRoutes,
  ...homeCareRoutes,
  ...packagesRoutes,
  ...consultationsRoutes,
  ...clinicServicesRoutes,
  ...supportRoutes,
  { path: 'social-media', loadComponent: videos },
  { path: 'promotional-video-page', loadComponent: videos },
];

/** To be called once. */
export function updateRouteConfig(router: Router): void {
  router.resetConfig([...lazyRoutes, ...router.config]);
}
