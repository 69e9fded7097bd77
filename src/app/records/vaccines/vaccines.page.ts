import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The vaccination schedule by itself. */
@Component({
  selector: 'app-vaccines-page',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'TAB#LBL#VACCINES' | translate" />`,
})
export class VaccinesPage {}
