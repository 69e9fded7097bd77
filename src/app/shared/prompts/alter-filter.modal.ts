import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SheetHeaderComponent } from '../widgets/sheet-header.component';

export interface FilterEntry {
  /** Label key or text. */
  name: string;
  checked?: boolean;
  /** For the opener. */
  code?: string;
}

const TITLE = 'ALERT#FILTER#MODAL#TITLE#FILTER';

/** Ticks the categories of a list. Closes with the new list of entries, or with nothing; the opener's stays as it is. */
@Component({
  selector: 'app-alter-filter',
  imports: [IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="title" (closed)="continue()" />
    <div class="v-sheet-list" role="group" [attr.aria-label]="title | translate">
      @for (entry of entries(); track $index) {
        <label class="v-row in-option">
          <span class="v-grow v-strong">{{ entry.name | translate }}</span>
          <input type="checkbox" [checked]="entry.checked" (change)="selectCategory($index)" />
        </label>
      }
    </div>
    <div class="v-sheet-actions">
      <ion-button (click)="continue(entries())">{{ 'ALERT#FILTER#MODAL#BUTTON#APPLY#FILTERS' | translate }}</ion-button>
    </div>
  `,
  styles: `
    label {
      min-height: 64px;
      border-radius: 0;
    }
  `,
})
export class AlterFilterComponent {
  static readonly dialogLabel = TITLE;

  readonly filterdata = input.required<readonly FilterEntry[]>();

  private readonly sheet = inject(IonModalToken);

  protected readonly title = TITLE;
  protected readonly entries = linkedSignal(() => this.filterdata().map((entry) => ({ ...entry })));

  protected selectCategory(index: number): void {
    const entry = this.entries()[index];
    entry.checked = !entry.checked;
  }

  protected continue(data?: FilterEntry[]): void {
    void this.sheet.dismiss(data);
  }
}
