import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { TranslatePipe } from '../../core/translate/translate.pipe';

/** Title of a bottom sheet, with its close icon. */
@Component({
  selector: 'app-sheet-header',
  imports: [IonIcon, TranslatePipe],
  template: `
    <h2 class="v-title">
      <bdi>{{ heading() | translate }}</bdi>
    </h2>
    @if (closable()) {
      <button type="button" [attr.aria-label]="'HEALTHPKG#SUCCESS#BUTTON#CLOSE' | translate" (click)="closed.emit()">
        <ion-icon src="./assets/icon/actions/cancel.svg" aria-hidden="true" />
      </button>
    }
  `,
  host: { class: 'v-sheet-head' },
})
export class SheetHeaderComponent {
  /** Label key of the title. */
  readonly heading = input.required<string>();
  readonly closable = input(true);
  readonly closed = output();
}
