import type { Route, Routes } from '@angular/router';

/** A booking concept is an address of its own, which leads to the first page of its flow. */
function concept(path: string, page: string): Route {
  return { path, pathMatch: 'full', redirectTo: `/book-appointment/${page}` };
}

/** Below "/book-appointment". The parent has no page, so each child takes the whole screen. */
export const bookingRoutes: Routes = [
  {
    path: '',
    children: [
      concept('FACILITYSPECIFIC', 'choose-facility'),
      concept('FACILITYUNSPECIFIC', 'quick-view'),
      concept('GROUPFACILITY', 'quick-view'),
      concept('', 'quick-view'),
      concept('CATEGORYSPECIFIC', 'choose-facility-pract-spec'),
    ],
  },
];
