import { Directive, inject } from '@angular/core';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { KeptPages } from './kept-pages';

/** Hands the page outlet to `KeptPages` in time: it opens its first page right after its directives are made. */
@Directive({ selector: 'ion-router-outlet[appKeepPages]' })
export class KeepPagesDirective {
  constructor() {
    inject(KeptPages).keepFor(inject(IonRouterOutlet));
  }
}
