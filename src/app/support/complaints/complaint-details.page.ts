import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** One complaint. */
@Component({
  selector: 'app-complaint-details',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'COMPLAINT#SUPPORT#TAB#LBL#COMPLAINTS' | translate" />`,
})
export class ComplaintDetailsPage {}
