import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { chevronDown } from 'ionicons/icons';

import { Sheets } from '../../../core/ui/sheets';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { fieldOf, findEntry, textOf } from '../entries';
import { InputGroup } from '../input-group';
import { DialogFieldDirective } from './dialog-field.directive';

@Component({
  selector: 'app-drop-down',
  imports: [DialogFieldDirective, IonIcon],
  template: `
    <button #field="dialogField" appDialogField (click)="openList()">
      <span class="in-text" [id]="field.shownId">
        @if (chosen(); as option) {
          {{ optionText(option) }}
        } @else {
          <span class="in-faint">{{ group.placeholderText() }}</span>
        }
      </span>
      <ion-icon name="chevron-down" aria-hidden="true" />
    </button>
  `,
})
export class DropDownComponent {
  protected readonly group = inject(InputGroup);
  private readonly sheets = inject(Sheets);
  private readonly translate = inject(TranslatePipe);

  constructor() {
    addIcons({ chevronDown });
  }

  protected chosen(): object | undefined {
    return findEntry(this.group.selectList(), this.group.selectOptions()?.value, this.group.value);
  }

  protected optionText(option: object): string {
    const { name, locale, key } = this.group.selectOptions() ?? {};
    const text = fieldOf(option, name);
    return locale ? this.translate.transform(text, 'LOCALE', key) : this.translate.transform(textOf(text));
  }

  protected openList(): Promise<void> {
    return this.group.withDialog(async () => {
      const { ChoiceListComponent } = await import('./choice-list.component');
      const title = this.group.label() ?? undefined;
      const current = this.chosen();
      const choices = this.group.selectList().map((option) => ({
        option,
        text: this.optionText(option),
        current: option === current,
      }));
      const option = await this.sheets.open<object>(
        ChoiceListComponent,
        { title, choices },
        { label: title, dismissible: true },
      );
      if (option) this.group.pick(fieldOf(option, this.group.selectOptions()?.value));
    });
  }
}
