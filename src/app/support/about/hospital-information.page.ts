import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The clinics as cards. */
@Component({
  selector: 'app-hospital-information',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'HOSPITALINFORMATION#HEADER#TITLE' | translate" />`,
})
export class HospitalInformationPage {}
