import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { warningOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

const APPTCANCEL = {
  title: 'CANCELAPPT#SUCCESS#HEADER#CONFIRM#CANCEL',
  message: 'CANCELAPPT#SUCCESS#HEADER#SUCCESS_MSG',
  yes: 'CANCELAPPT#SUCCESS#BUTTON#YES',
  no: 'CANCELAPPT#SUCCESS#BUTTON#NO',
};
const QUESTIONS = {
  APPTCANCEL,
  ALLAPPTCANCEL: { ...APPTCANCEL, message: 'CANCELALLAPPT#SUCCESS#HEADER#SUCCESS_MSG' },
  PACKAGECANCEL: { ...APPTCANCEL, message: 'CANCELPACKAGE#SUCCESS#HEADER#SUCCESS_MSG' },
  ONSPOTCANCEL: {
    title: 'CANCELONSPOT#SUCCESS#HEADER#SUCCESS_MSG',
    message: 'CANCELONSPOT#CONTENT#MESSAGE#CANCEL',
    yes: 'CANCELONSPOT#SUCCESS#BUTTON#YES',
    no: 'CANCELONSPOT#SUCCESS#BUTTON#NO',
  },
  /** Before a second home visit of the same kind. */
  ALERT: {
    title: 'HOMECARE_SERV_LIST#ALERT#EXISTING#TITLE',
    message: 'HOMECARE_SERV_LIST#ALERT#EXISTING#MSG',
    yes: 'HOMECARE_SERV_LIST#ALERT#EXISTING#CONTINUE',
    no: 'HOMECARE_SERV_LIST#ALERT#EXISTING#OTHERPATIENT',
  },
};

/** Asks before a cancellation, or before a second visit. Closes with true only when the patient confirms it. */
@Component({
  selector: 'app-appointment-cancel-modal',
  imports: [IonButton, IonIcon, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="question().title" (closed)="close(false)" />
    <section class="v-notice">
      <span class="v-empty-arch" [class.caution]="type() === 'ALERT'"
        ><ion-icon name="warning-outline" aria-hidden="true"
      /></span>
      <p>{{ question().message | translate }}</p>
    </section>
    <div class="v-sheet-actions">
      <ion-button expand="block" [color]="type() === 'ALERT' ? 'primary' : 'danger'" (click)="close(true)">
        {{ question().yes | translate }}
      </ion-button>
      <ion-button expand="block" fill="outline" (click)="close(false)">{{ question().no | translate }}</ion-button>
    </div>
  `,
  styles: `
    .v-empty-arch {
      margin-block: var(--v-space-4) var(--v-space-2);
      background: var(--v-danger-bg);
      color: var(--ion-color-danger);
    }
    .caution {
      background: var(--v-warning-bg);
      color: var(--ion-color-warning);
    }
  `,
})
export class AppointmentCancelModalComponent {
  static readonly dialogLabel = APPTCANCEL.title;

  readonly type = input.required<keyof typeof QUESTIONS>();

  private readonly sheet = inject(IonModalToken);
  protected readonly question = computed(() => QUESTIONS[this.type()]);

  constructor() {
    addIcons({ warningOutline });
  }

  protected close(confirmed: boolean): void {
    void this.sheet.dismiss(confirmed);
  }
}
