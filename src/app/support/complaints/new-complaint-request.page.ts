import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** A new complaint. */
@Component({
  selector: 'app-new-complaint-request',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'COMPLAINT#SUPPORT#TAB#LBL#COMPLAINTS' | translate" />`,
})
export class NewComplaintRequestPage {}
