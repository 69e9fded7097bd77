import { Component, model } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';

import { TranslatePipe } from '../../core/translate/translate.pipe';

/** Leaves only the doctors who have times today. */
@Component({
  selector: 'app-today-toggle',
  imports: [IonToggle, TranslatePipe],
  template: `
    <ion-toggle class="v-small" [checked]="checked()" (ionChange)="checked.set($event.detail.checked)">
      {{ 'BOOK_APPT#CONTENT#LABEL#SHOWAVAILTODAY' | translate }}
    </ion-toggle>
  `,
  styles: `
    :host {
      margin-inline-start: auto;
    }
    ion-toggle {
      display: flex;
      min-height: var(--v-target);
    }
    ion-toggle::part(label) {
      margin-inline-end: 10px;
      white-space: normal;
    }
  `,
})
export class TodayToggleComponent {
  readonly checked = model(false);
}
