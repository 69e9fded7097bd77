import { Component, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { createOutline, trashOutline } from 'ionicons/icons';

import { ActionRowsComponent, type ListedAction } from '../action-rows.component';
import type { AddressAnswer, PromptInputs } from '../prompt.types';

const EDIT: ListedAction = { text: 'SAVED#ADDRESS#ACTIONS#BUTTON#EDIT', icon: createOutline };
const DELETE: ListedAction = { text: 'SAVED#ADDRESS#ACTIONS#BUTTON#DELETE', icon: trashOutline, look: 'danger' };

/** What can be done with a saved address. */
@Component({
  selector: 'app-prompt-address-actions',
  imports: [ActionRowsComponent],
  template: `<app-action-rows [entries]="entries" (chosen)="select($event)" />`,
})
export class AddressActionsComponent {
  readonly prompt = input.required<PromptInputs>();

  private readonly sheet = inject(IonModalToken, { optional: true });
  protected readonly entries = [EDIT, DELETE];

  protected select(action: ListedAction): void {
    const answer: AddressAnswer = action === EDIT ? { edit: true } : { confirm: true };
    void this.sheet?.dismiss({ address: this.prompt().address, ...answer });
  }
}
