import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** On which days a care plan asks for what. */
@Component({
  selector: 'app-careplan-calendar',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'CAREPLAN#HEADER#TITLE#CAREPLAN' | translate" />`,
})
export class CareplanCalendarPage {}
