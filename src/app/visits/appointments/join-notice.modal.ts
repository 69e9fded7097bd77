import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

/** Offers the video consultation that was just paid or booked. Closes with true to join it. */
@Component({
  selector: 'app-join-notice-modal',
  imports: [IonButton, IonIcon, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="heading()" (closed)="close(false)" />
    <section class="v-notice">
      <span class="v-empty-arch success"
        ><ion-icon src="./assets/icon/actionsheet/videocall.svg" aria-hidden="true"
      /></span>
      <p>{{ 'APPTPREVIEW#ACTIONS#MESSAGE#CHECKINVC' | translate }}</p>
    </section>
    <div class="v-sheet-actions">
      <ion-button expand="block" (click)="close(true)">{{
        'APPTPREVIEW#ACTIONS#BUTTON#CHECKINVC' | translate
      }}</ion-button>
    </div>
  `,
})
export class JoinNoticeModalComponent {
  /** Label key, which also names the dialog. */
  readonly heading = input.required<string>();

  private readonly sheet = inject(IonModalToken);

  protected close(join: boolean): void {
    void this.sheet.dismiss(join);
  }
}
