import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { HrDepositsComponent } from './hr-deposits.component';

/** The deposits by themselves. Without a record there is no patient, so it asks nothing. No page opens it yet. */
@Component({
  selector: 'app-hr-deposits-page',
  imports: [HrDepositsComponent, PageComponent, TranslatePipe],
  template: `<app-page [heading]="'TAB#LBL#DEPOSITS' | translate"><app-hr-deposits /></app-page>`,
})
export class HrDepositsPage {}
