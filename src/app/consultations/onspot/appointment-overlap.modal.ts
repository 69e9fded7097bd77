import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { warningOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

const TITLE = 'CONS_NOW_APPT_OVERLAP#MODAL#TITLE#EXISTINGAPPTAVAL';

/** The patient has another appointment just now. Closes with "CONTINUE" or "HOME". */
@Component({
  selector: 'app-appointment-overlap-modal',
  imports: [IonButton, IonIcon, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="continue('HOME')" />
    <section class="v-notice">
      <span class="v-empty-arch warning"><ion-icon [icon]="warningOutline" aria-hidden="true" /></span>
      <p>{{ 'CONS_NOW_APPT_OVERLAP#MODAL#MSG#EXISTINGAPPTAVAL' | translate }}</p>
    </section>
    <div class="v-sheet-actions">
      <ion-button expand="block" (click)="continue('CONTINUE')">
        {{ 'CONS_NOW_APPT_OVERLAP#MODAL#BTN#CONFIRM#CONTINUE' | translate }}
      </ion-button>
      <ion-button expand="block" fill="outline" (click)="continue('HOME')">
        {{ 'CONS_NOW_APPT_OVERLAP#MODAL#BTN#GO#BACK' | translate }}
      </ion-button>
    </div>
  `,
})
export class AppointmentOverlapModalComponent {
  static readonly dialogLabel = TITLE;

  private readonly sheet = inject(IonModalToken);
  protected readonly title = TITLE;
  protected readonly warningOutline = warningOutline;

  protected continue(word: 'CONTINUE' | 'HOME'): void {
    void this.sheet.dismiss(word);
  }
}
