import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** Books a clinic service, or checks in at the emergency room. */
@Component({
  selector: 'app-clinic-add-service',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'CLINICSERVICE#HEADER#LABEL#TITLE' | translate" />`,
})
export class ClinicAddServicePage {}
