import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** Complaints and support requests. */
@Component({
  selector: 'app-complaints-support',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'COMPLAINT#SUPPORT#TAB#LBL#COMPLAINTS' | translate" />`,
})
export class ComplaintsSupportPage {}
