import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** The family's care plans. */
@Component({
  selector: 'app-careplans',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'CAREPLAN#HEADER#TITLE#CAREPLAN' | translate" />`,
})
export class CareplansPage {}
