import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

const TITLE = 'TIME#SLOT#UNAVAILABLE#MODAL#TITLE';

/** The chosen time has gone to somebody else. Closes with "CHNG" to choose another, or with nothing. */
@Component({
  selector: 'app-slot-unavailable-modal',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="sheet.dismiss()" />
    <section class="v-notice">
      <img src="./assets/icon/booking/slot_unavailable.svg" alt="" width="200" height="160" />
      <p>{{ (mayBeOwnHold() ? 'TIME#SLOT#UNAVAILABLE#OWNHOLD' : 'TIME#SLOT#UNAVAILABLE#MSG') | translate }}</p>
    </section>
    <div class="v-sheet-actions">
      <ion-button expand="block" (click)="sheet.dismiss('CHNG')">
        {{ 'TIMESLOT#FOOTER#BTN#CHOOSE#ANOTHERSLOT' | translate }}
      </ion-button>
    </div>
  `,
  styles: `
    .v-notice {
      margin-top: var(--v-space-4);
    }
  `,
})
export class SlotUnavailableModal {
  static readonly dialogLabel = TITLE;

  /** The server may be keeping the time for a payment of this patient that never opened. */
  readonly mayBeOwnHold = input(false);

  protected readonly sheet = inject(IonModalToken);
  protected readonly title = TITLE;
}
