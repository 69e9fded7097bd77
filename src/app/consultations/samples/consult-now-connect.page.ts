import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** A sample; only its address leads here. */
@Component({
  selector: 'app-consult-now-connect',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'CONS_NOW_CONNECT#CONTENT#TITLE#CONNECTING' | translate" />`,
})
export class ConsultNowConnectPage {}
