import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';

import { TranslatePipe } from '../core/translate/translate.pipe';

/** Heads a screen or a sheet behind which no server stands. */
@Component({
  selector: 'app-sample-note',
  imports: [IonIcon, TranslatePipe],
  template: `<ion-icon name="information-circle-outline" aria-hidden="true" />{{ 'SUPPORT#SAMPLE#NOTE' | translate }}`,
  styles: `
    :host(.v-note) {
      margin-bottom: var(--v-space-4);
    }
  `,
  host: { class: 'v-note' },
})
export class SampleNoteComponent {
  constructor() {
    addIcons({ informationCircleOutline });
  }
}
