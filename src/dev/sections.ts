import type { Routes } from '@angular/router';

/** One entry for each section of the gallery; its page shows as many states as fit. */
export const SECTIONS: Routes = [
  { path: 'alerts', title: 'Alerts', loadComponent: () => import('./alerts.page').then((m) => m.AlertsPage) },
  {
    path: 'appointment-cards',
    title: 'Appointment cards',
    loadComponent: () => import('./appointment-cards.page').then((m) => m.AppointmentCardsPage),
  },
  { path: 'bills', title: 'Bills', loadComponent: () => import('./bills.page').then((m) => m.BillsPage) },
  { path: 'charts', title: 'Charts', loadComponent: () => import('./charts.page').then((m) => m.ChartsPage) },
  {
    path: 'conversations',
    title: 'Conversations with doctors',
    loadChildren: () => import('./forms/conversations').then((m) => m.conversationRoutes),
  },
  { path: 'device', title: 'Device', loadComponent: () => import('./device.page').then((page) => page.DevicePage) },
  {
    path: 'drop-downs',
    title: 'Drop-down fields of forms',
    loadComponent: () => import('./forms/drop-downs.page').then((m) => m.DropDownsPage),
  },
  { path: 'forms', title: 'Forms', loadComponent: () => import('./forms/forms.page').then((m) => m.FormsPage) },
  {
    path: 'filled-forms',
    title: 'Filled forms',
    loadComponent: () => import('./forms/filled.page').then((m) => m.FilledPage),
  },
  {
    path: 'form-pieces',
    title: 'Small pieces of forms',
    loadComponent: () => import('./forms/pieces.page').then((m) => m.PiecesPage),
  },
  { path: 'widgets', title: 'Widgets', loadComponent: () => import('./widgets.page').then((m) => m.WidgetsPage) },
  { path: 'lists', title: 'Lists', loadComponent: () => import('./lists.page').then((m) => m.ListsPage) },
  { path: 'patterns', title: 'Patterns', loadComponent: () => import('./patterns.page').then((m) => m.PatternsPage) },
  { path: 'prompts', title: 'Prompts', loadComponent: () => import('./prompts.page').then((m) => m.PromptsPage) },
  {
    path: 'questions',
    title: 'Questions',
    loadComponent: () => import('./questions.page').then((m) => m.QuestionsPage),
  },
  { path: 'pickers', title: 'Pickers', loadComponent: () => import('./pickers.page').then((m) => m.PickersPage) },
  {
    path: 'single-page',
    title: 'Booking on a single page',
    loadChildren: () => import('./single-page').then((m) => m.singlePageRoutes),
  },
  { path: 'inputs', title: 'Inputs', loadComponent: () => import('./inputs.page').then((m) => m.InputsPage) },
  {
    path: 'registration',
    title: 'Registration in three sections',
    loadComponent: () => import('./registration.page').then((m) => m.RegistrationPage),
  },
];
