import { Component, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import type { LocalizedText } from '../../core/master/master.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from './sheet-header.component';

/** The sub-specialities of a doctor's speciality, as a bottom sheet. */
@Component({
  selector: 'app-sub-specialites-list',
  imports: [SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="SUBSPECIALITIES#MODAL#TITLE" (closed)="close()" />
    <ul class="v-sheet-list">
      @for (subSpeciality of subSpecialities(); track $index) {
        <li class="v-row">{{ subSpeciality.value | translate: 'LANGARRAY' : 'name' }}</li>
      }
    </ul>
  `,
})
export class SubSpecialitesListComponent {
  static readonly dialogLabel = 'SUBSPECIALITIES#MODAL#TITLE';

  readonly subSpecialities = input<{ value?: LocalizedText }[]>([]);

  private readonly sheet = inject(IonModalToken);

  protected close(): void {
    void this.sheet.dismiss('CLOSE');
  }
}
