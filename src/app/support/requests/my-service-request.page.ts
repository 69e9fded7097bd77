import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The kinds of request. */
@Component({
  selector: 'app-my-service-request',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'MYSERVICES#REQUEST#HEADER#TITLE#NEW#REQUEST' | translate" />`,
})
export class MyServiceRequestPage {}
