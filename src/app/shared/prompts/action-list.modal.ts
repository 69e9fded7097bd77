import { Component, Injectable, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { type Offer, Sheets } from '../../core/ui/sheets';
import { SheetHeaderComponent } from '../widgets/sheet-header.component';

export interface ListedAction {
  /** Label key. */
  text: string;
  /** Address of the picture, or an icon from `ionicons/icons`. */
  icon?: string;
  look?: 'primary' | 'danger' | 'disabled';
}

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
          @if (entry.icon) {
            <span class="v-icon-square"><ion-icon [src]="entry.icon" aria-hidden="true" /></span>
          }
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
})
class ActionListModalComponent {
  /** Label key. */
  readonly heading = input.required<string>();
  readonly entries = input.required<ListedAction[]>();

  private readonly sheet = inject(IonModalToken);

  protected close(entry?: ListedAction): void {
    void this.sheet.dismiss(entry);
  }
}

/** Opens a sheet of things to do. `heading` is a label key; a sheet that was only closed answers nothing. */
@Injectable({ providedIn: 'root' })
export class ActionList {
  private readonly sheets = inject(Sheets);

  /** Answers with the chosen entry itself, once the sheet has gone. */
  choose<Entry extends ListedAction>(heading: string, entries: readonly Entry[]): Promise<Entry | undefined> {
    return this.sheets.open(ActionListModalComponent, { heading, entries }, { label: heading, dismissible: true });
  }

  /** For an entry that opens a new tab, which a browser allows only with the tap. */
  offer<Entry extends ListedAction>(heading: string, entries: readonly Entry[]): Promise<Offer<Entry>> {
    return this.sheets.offer(ActionListModalComponent, { heading, entries }, { label: heading, dismissible: true });
  }
}
