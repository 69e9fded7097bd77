import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { searchOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';

/** Stands in the place of a list without entries. */
@Component({
  selector: 'app-nothing-found',
  imports: [IonIcon, TranslatePipe],
  template: `
    <span class="v-empty-arch"><ion-icon name="search-outline" class="flip-rtl" aria-hidden="true" /></span>
    <p class="v-strong">{{ text() | translate }}</p>
  `,
  host: { class: 'v-empty', role: 'status' },
})
export class NothingFoundComponent {
  /** Label key. */
  readonly text = input.required<string>();

  constructor() {
    addIcons({ searchOutline });
  }
}
