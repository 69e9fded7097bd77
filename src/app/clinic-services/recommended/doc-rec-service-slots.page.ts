import { Component } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { PageComponent } from '../../shared/widgets/page.component';

/** Another time for one group of recommended services. */
@Component({
  selector: 'app-doc-rec-service-slots',
  imports: [PageComponent, TranslatePipe],
  template: `<app-page [heading]="'DOCTOR#SLOTS#HEADER#DATE#TIME' | translate" />`,
})
export class DocRecServiceSlotsPage {}
