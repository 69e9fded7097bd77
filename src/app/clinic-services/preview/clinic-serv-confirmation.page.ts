import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** What was ordered with a clinic service. */
@Component({
  selector: 'app-clinic-serv-confirmation',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'DOCTOR#SERVICE#LIST#HEADER#APPT#DTLS' | translate" />`,
})
export class ClinicServConfirmationPage {}
