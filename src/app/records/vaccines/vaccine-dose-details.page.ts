import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The doses of one vaccine. */
@Component({
  selector: 'app-vaccine-dose-details',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'VACCINE#BYVACCINE#VACCINATIONDETAILS' | translate" />`,
})
export class VaccineDoseDetailsPage {}
