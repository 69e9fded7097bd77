import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** How the booking of recommended services ended. */
@Component({
  selector: 'app-doc-rec-service-confirmation',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'DOCREC#SERVICE#SUCCESS#LABEL#APPT#SUCCESS' | translate" />`,
})
export class DocRecServiceConfirmationPage {}
