import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { createOutline, trashOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { AddressAnswer, PromptInputs } from '../prompt.types';

/** What can be done with a saved address. */
@Component({
  selector: 'app-prompt-address-actions',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button type="button" class="v-row" (click)="select({ edit: true })">
      <span class="v-grow v-strong">{{ 'SAVED#ADDRESS#ACTIONS#BUTTON#EDIT' | translate }}</span>
      <ion-icon name="create-outline" aria-hidden="true" />
    </button>
    <button type="button" class="v-row danger" (click)="select({ confirm: true })">
      <span class="v-grow v-strong">{{ 'SAVED#ADDRESS#ACTIONS#BUTTON#DELETE' | translate }}</span>
      <ion-icon name="trash-outline" aria-hidden="true" />
    </button>
  `,
  styles: `
    ion-icon {
      flex: none;
      font-size: 24px;
    }
    .danger {
      color: var(--ion-color-danger);
    }
  `,
  host: { class: 'v-sheet-list' },
})
export class AddressActionsComponent {
  readonly prompt = input.required<PromptInputs>();

  private readonly sheet = inject(IonModalToken, { optional: true });

  constructor() {
    addIcons({ createOutline, trashOutline });
  }

  protected select(action: AddressAnswer): void {
    void this.sheet?.dismiss({ address: this.prompt().address, ...action });
  }
}
