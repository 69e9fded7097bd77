import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';
import { VaccinesComponent } from './vaccines.component';

/** The vaccination schedule by itself. */
@Component({
  selector: 'app-vaccines-page',
  imports: [PageComponent, TranslatePipe, VaccinesComponent],
  template: `<app-page [heading]="'TAB#LBL#VACCINES' | translate"><app-vaccines /></app-page>`,
})
export class VaccinesPage {}
