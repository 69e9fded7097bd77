import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { PromptInputs } from '../prompt.types';

const TILES = [
  {
    answer: 'HOMECARE',
    icon: './assets/icon/homepackage.svg',
    heading: 'HEALTH_PKG_HHC#BUTTON#HEAD#REQHOME',
    text: 'HEALTH_PKG_HHC#BUTTON#SUBHEAD#REQHOME',
  },
  {
    answer: 'CLINIC',
    icon: './assets/icon/clinicpackage.svg',
    heading: 'HEALTH_PKG_HHC#BUTTON#HEAD#REQCLINIC',
    text: 'HEALTH_PKG_HHC#BUTTON#SUBHEAD#REQCLINIC',
  },
];

/** At home or in a clinic; a tap is the answer. */
@Component({
  selector: 'app-prompt-visit-type-tiles',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (tile of tiles; track tile.answer) {
      <button type="button" class="v-card v-mist" (click)="choose(tile.answer)">
        <ion-icon [src]="tile.icon" aria-hidden="true" />
        <span class="v-strong">{{ tile.heading | translate }}</span>
        <span class="v-small v-quiet">{{ tile.text | translate }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(9rem, 100%), 1fr));
      gap: var(--v-space-3);
      margin-top: var(--v-space-4);
    }
    button {
      display: flex;
      flex-direction: column;
      gap: var(--v-space-1);
      text-align: start;
    }
    ion-icon {
      margin-bottom: var(--v-space-2);
      color: var(--ion-color-primary);
      font-size: 36px;
    }
  `,
})
export class VisitTypeTilesComponent {
  readonly prompt = input<PromptInputs>();

  private readonly sheet = inject(IonModalToken, { optional: true });
  protected readonly tiles = TILES;

  protected choose(answer: string): void {
    void this.sheet?.dismiss(answer);
  }
}
