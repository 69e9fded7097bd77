import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

export interface ListedAction {
  /** Label key. */
  text: string;
  /** Address of the picture. */
  icon: string | undefined;
  look?: 'primary' | 'danger' | 'disabled';
}

/** A sheet of things to do. Closes with the chosen entry. */
@Component({
  selector: 'app-action-list-modal',
  imports: [IonIcon, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="heading()" (closed)="close()" />
    <div class="v-sheet-list">
      @for (entry of entries(); track $index) {
        <button
          type="button"
          class="v-row"
          [class]="entry.look"
          [disabled]="entry.look === 'disabled'"
          (click)="close(entry)"
        >
          <span class="v-icon-square"><ion-icon [src]="entry.icon" aria-hidden="true" /></span>
          <span class="v-grow v-strong">{{ entry.text | translate }}</span>
        </button>
      }
    </div>
  `,
  styles: `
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
      inset-inline: 58px 0;
      border-top: 1px solid var(--ion-border-color);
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
})
export class ActionListModalComponent {
  /** Label key. */
  readonly heading = input.required<string>();
  readonly entries = input.required<ListedAction[]>();

  private readonly sheet = inject(IonModalToken);

  protected close(entry?: ListedAction): void {
    void this.sheet.dismiss(entry);
  }
}
