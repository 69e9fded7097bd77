import type { Route, Routes } from '@angular/router';
import { KEEPS_CHOICES } from '../core/navigation/keeps-choices';

/** A booking concept is an address of its own, which leads to the first page of its flow. */
function concept(path: string, page: string): Route {
  return { path, pathMatch: 'full', redirectTo: `/book-appointment/${page}` };
}

const clinicChoice = () => import('../discovery/facility/find-doc-hospital.page').then((m) => m.FindDocHospitalPage);
const quickView = () => import('../discovery/quick-view/find-doc.page').then((m) => m.FindDocPage);
const specialities = () =>
  import('../discovery/quick-view/find-doc-speciality.page').then((m) => m.FindDocSpecialityPage);
const doctors = () =>
  import('../discovery/quick-view/find-doc-practitioner.page').then((m) => m.FindDocPractitionerPage);
const chooser = () => import('../discovery/chooser/find-clinic-spec-doc.page').then((m) => m.FindClinicSpecDocPage);
const search = () => import('../discovery/search/find-doc-common-search.page').then((m) => m.FindDocCommonSearchPage);
const doctorsPlaces = () =>
  import('../discovery/search/find-doc-pract-multipleloc.page').then((m) => m.FindDocPractMultiplelocPage);
const slots = () => import('./slots/find-doc-slots.page').then((m) => m.FindDocSlotsPage);
const confirmation = () => import('./confirm/find-doc-confirmation.page').then((m) => m.FindDocConfirmationPage);

/** Below "/book-appointment". The parent has no page, so each child takes the whole screen. */
export const bookingRoutes: Routes = [
  {
    path: '',
    children: [
      { path: 'choose-facility', loadComponent: clinicChoice },
      { path: 'choose-slot', loadComponent: slots, data: KEEPS_CHOICES },
      { path: 'confirm-appointment', loadComponent: confirmation, data: KEEPS_CHOICES },
      { path: 'common-search', loadComponent: search },
      { path: 'common-search-practitioner', loadComponent: search },
      { path: 'pract-location-select', loadComponent: doctorsPlaces },
      {
        path: 'quick-view',
        children: [
          { path: '', loadComponent: quickView },
          { path: 'speciality', loadComponent: specialities },
          { path: 'practitioner', loadComponent: doctors },
          { path: 'hospital', loadComponent: clinicChoice },
          { path: 'slots', loadComponent: slots, data: KEEPS_CHOICES },
          { path: 'confirm', loadComponent: confirmation, data: KEEPS_CHOICES },
        ],
      },
      concept('FACILITYSPECIFIC', 'choose-facility'),
      concept('FACILITYUNSPECIFIC', 'quick-view'),
      concept('GROUPFACILITY', 'quick-view'),
      concept('', 'quick-view'),
      concept('CATEGORYSPECIFIC', 'choose-facility-pract-spec'),
      { path: 'choose-facility-pract-spec', loadComponent: chooser },
    ],
  },
];
