import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** What the family still has to book. */
@Component({
  selector: 'app-awaiting-list',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'APPTLIST#HEADER#TITLE#AWAITINGLIST' | translate" />`,
})
export class AwaitingListPage {}
