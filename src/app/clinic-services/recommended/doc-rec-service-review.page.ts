import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The checkout of recommended services. */
@Component({
  selector: 'app-doc-rec-service-review',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'DOCTOR#SERVICE#LIST#HEADER#CONFIRM#APPT' | translate" />`,
})
export class DocRecServiceReviewPage {}
