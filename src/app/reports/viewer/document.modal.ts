import { Component, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

/** A PDF over the page. */
@Component({
  selector: 'app-document-modal',
  imports: [SheetHeaderComponent],
  template: `<app-sheet-header heading="DOCUMENT#HEADER#TITLE#PDF" (closed)="close()" />`,
})
export class DocumentModal {
  static readonly dialogLabel = 'DOCUMENT#HEADER#TITLE#PDF';

  readonly url = input.required<string>();

  private readonly sheet = inject(IonModalToken);

  protected close(): void {
    void this.sheet.dismiss();
  }
}
