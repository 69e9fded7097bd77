import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** A request, to be filled in. */
@Component({
  selector: 'app-my-service-request-form',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'MYSERVICES#REQUEST#HEADER#TITLE#NEW#REQUEST' | translate" />`,
})
export class MyServiceRequestFormPage {}
