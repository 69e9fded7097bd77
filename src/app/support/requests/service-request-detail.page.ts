import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** One request. */
@Component({
  selector: 'app-service-request-detail',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'MYSERVICES#HEADER#TITLE#MYSERVICES' | translate" />`,
})
export class ServiceRequestDetailPage {}
