import { Component } from '@angular/core';
import { documentTextOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';

/** Where a document opens. It can show none so far. */
@Component({
  selector: 'app-pdf-viewer',
  imports: [EmptyStateComponent, PageComponent, TranslatePipe],
  template: `
    <app-page [heading]="'PDF#HEADER#HEADER#VIEWER' | translate">
      <app-empty-state text="PDFPREV#LOAD#ERROR" [icon]="icon" />
    </app-page>
  `,
})
export class PdfViewerPage {
  protected readonly icon = documentTextOutline;
}
