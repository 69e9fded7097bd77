import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { informationCircleOutline } from 'ionicons/icons';

import { TranslatePipe } from '../core/translate/translate.pipe';

/** Heads a screen or a sheet behind which no server stands. */
@Component({
  selector: 'app-sample-note',
  imports: [IonIcon, TranslatePipe],
  template: `<ion-icon [icon]="icon" aria-hidden="true" />{{ 'SUPPORT#SAMPLE#NOTE' | translate }}`,
  styles: `
    :host {
      margin-bottom: var(--v-space-4);
    }
  `,
  host: { class: 'v-note' },
})
export class SampleNoteComponent {
  protected readonly icon = informationCircleOutline;
}
