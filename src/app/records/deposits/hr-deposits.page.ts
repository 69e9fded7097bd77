import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The deposits by themselves. */
@Component({
  selector: 'app-hr-deposits-page',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'TAB#LBL#DEPOSITS' | translate" />`,
})
export class HrDepositsPage {}
