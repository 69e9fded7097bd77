// The gallery shows widgets, inputs and prompts without the pages around them. It is never part of the app.
// Address: /?lang=ar for Arabic, &text=200 for text of double size, then #/name-of-a-section.
import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { Component, inject, provideAppInitializer, provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter, withHashLocation } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { of } from 'rxjs';

import arabic from '../../sandbox/data/labels/ar.json';
import english from '../../sandbox/data/labels/en.json';
import { LanguageService } from '../app/core/language/language.service';
import { TimeZones } from '../app/core/settings/time-zones';
import { provideIonic } from '../app/ionic.config';
import { loadLabelTable } from '../app/core/labels/label-table';
import { GET_COUNTRY_LIST } from '../app/core/requests/country-list.token';
import { FORM_STAND_INS } from './forms/stand-ins';
import { formAnswers } from './forms/server';
import { GalleryPage } from './gallery.page';
import { SECTIONS } from './sections';

const query = new URLSearchParams(location.search);
const language = query.get('lang') ?? 'en';
document.documentElement.lang = language;
document.documentElement.dir = language === 'ar' ? 'rtl' : 'ltr';
document.documentElement.style.fontSize = `${query.get('text') ?? 100}%`;
document.getElementById('app-splash')?.remove();

@Component({
  selector: 'app-root',
  imports: [IonApp, IonRouterOutlet],
  template: '<ion-app><ion-router-outlet /></ion-app>',
})
class GalleryComponent {}

/** Labels and zone as master data would bring them. */
async function prepare(): Promise<void> {
  const languages = inject(LanguageService);
  inject(TimeZones).setDefaultTimezone('Asia/Riyadh');
  languages.setLangLables([
    { locale: 'en', labels: english },
    { locale: 'ar', labels: arabic },
  ]);
  languages.setCurrentLang({ localeCode: language, rtl: String(language === 'ar') });
  await loadLabelTable(language);
}

bootstrapApplication(GalleryComponent, {
  providers: [
    provideZoneChangeDetection({ eventCoalescing: true }),
    provideIonic(),
    provideHttpClient(withInterceptors([formAnswers])),
    provideAppInitializer(prepare),
    { provide: GET_COUNTRY_LIST, useValue: () => of([{ countryCode: 'SA', countryDesc: 'Saudi Arabia' }]) },
    FORM_STAND_INS,
    provideRouter(
      [
        { path: '', pathMatch: 'full', component: GalleryPage },
        ...SECTIONS,
        { path: 'forms/:name', loadComponent: () => import('./forms/form.page').then((m) => m.FormPage) },
        // Where the app's own pages lead.
        { path: 'app', redirectTo: '' },
        { path: 'ask-your-doc/ask-your-doc-view-message', redirectTo: 'conversations' },
        {
          path: 'pdf-viewer',
          loadComponent: () => import('../app/reports/viewer/pdf-viewer.page').then((m) => m.PdfViewerPage),
        },
        { path: 'register-patient', redirectTo: 'registration' },
      ],
      withHashLocation(),
    ),
  ],
}).catch((error: unknown) => console.error(error));
