import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { TranslatePipe } from '../../core/translate/translate.pipe';

export interface ListedAction {
  /** Label key. */
  text: string;
  /** Address of the picture, or an icon from `ionicons/icons`. */
  icon?: string;
  look?: 'primary' | 'danger' | 'disabled';
}

/** Things to do, in a sheet. */
@Component({
  selector: 'app-action-rows',
  imports: [IonIcon, TranslatePipe],
  template: `
    @for (entry of entries(); track $index) {
      <button
        type="button"
        class="v-row"
        [class]="entry.look"
        [disabled]="entry.look === 'disabled'"
        (click)="chosen.emit(entry)"
      >
        @if (entry.icon) {
          <span class="v-icon-square"><ion-icon [src]="entry.icon" aria-hidden="true" /></span>
        }
        <span class="v-grow v-strong">{{ entry.text | translate }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .v-row {
      position: relative;
      overflow-wrap: anywhere;
    }
    .v-row + .v-row {
      border: 0;
    }
    .v-row + .v-row::before {
      content: '';
      position: absolute;
      top: 0;
      inset-inline: 0;
      border-top: 1px solid var(--ion-border-color);
    }
    .v-row + .v-row:has(ion-icon)::before {
      inset-inline-start: 58px;
    }
    .primary {
      color: var(--ion-color-primary);
    }
    .primary .v-icon-square {
      background: var(--ion-color-primary);
      color: var(--ion-color-primary-contrast);
    }
    .danger,
    .danger .v-icon-square {
      color: var(--ion-color-danger);
    }
    .danger .v-icon-square {
      background: var(--v-danger-bg);
    }
    .disabled,
    .disabled .v-icon-square {
      color: var(--v-text-3);
    }
  `,
  host: { class: 'v-sheet-list' },
})
export class ActionRowsComponent {
  readonly entries = input.required<readonly ListedAction[]>();
  readonly chosen = output<ListedAction>();
}
