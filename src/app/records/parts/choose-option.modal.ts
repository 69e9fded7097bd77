import { Component, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';

type Option = object;

export interface DisplayKey {
  /** The field of a record that its row shows. */
  attr: string;
  /** It is an id, which master data names. */
  masterTranslateType?: 'FACNAME';
}

export interface OptionChoice<Record extends Option> {
  state: boolean;
  selected?: Record;
}

/** One record of a list. Closes with an `OptionChoice`; its `state` is false when nothing was chosen. */
@Component({
  selector: 'app-choose-option-from-list',
  imports: [MasterTranslatePipe, SheetHeaderComponent],
  template: `
    <app-sheet-header [heading]="title()" (closed)="close()" />
    <div class="v-sheet-list">
      @for (record of list(); track $index) {
        @let chosen = isChosen(record);
        <button type="button" class="v-row" [attr.aria-pressed]="chosen" (click)="choose(record)">
          <span class="v-grow v-strong">
            @if (displayKey().masterTranslateType; as type) {
              {{ text(record) | masterTranslate: type }}
            } @else {
              {{ text(record) }}
            }
          </span>
          <span class="v-radio" [class.v-on]="chosen"></span>
        </button>
      }
    </div>
  `,
  styles: `
    .v-row {
      overflow-wrap: anywhere;
    }
  `,
})
export class ChooseOptionFromListModal {
  /** Label key. */
  readonly title = input.required<string>();
  readonly list = input.required<readonly Option[]>();
  readonly displayKey = input.required<DisplayKey>();
  /** The field that tells the records apart. */
  readonly selectionKey = input.required<string>();
  readonly selected = input<string | number | null>();

  private readonly sheet = inject(IonModalToken);

  protected text(record: Option): string {
    return fieldOf(record, this.displayKey().attr);
  }

  protected isChosen(record: Option): boolean {
    const selected = this.selected();
    return !!selected && fieldOf(record, this.selectionKey()) === String(selected);
  }

  protected choose(selected: Option): void {
    void this.sheet.dismiss({ state: true, selected } satisfies OptionChoice<Option>);
  }

  protected close(): void {
    void this.sheet.dismiss({ state: false } satisfies OptionChoice<Option>);
  }
}

/** A number is the same as its digits. */
const fieldOf = (record: Option, field: string) => String((record as Record<string, unknown>)[field] ?? '');
