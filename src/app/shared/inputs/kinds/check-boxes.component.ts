import { Component, inject } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { fieldOf, textOf } from '../entries';
import { InputGroup } from '../input-group';

/** Its value is the list of options; each option carries its own mark. */
@Component({
  selector: 'app-check-boxes',
  imports: [TranslatePipe],
  template: `
    <div
      class="in-options in-default_radio"
      role="group"
      [attr.aria-labelledby]="group.labelId"
      [attr.aria-describedby]="group.errorId()"
    >
      @for (option of group.radioList(); track $index) {
        <label [class]="['in-option', group.addclass()]" [class.in-chosen]="isChecked(option)">
          <input
            type="checkbox"
            [checked]="isChecked(option)"
            [disabled]="group.readonly()"
            (change)="check(option, $any($event.target).checked)"
          />
          <span>{{ name(option) | translate }}</span>
        </label>
      }
    </div>
  `,
})
export class CheckBoxesComponent {
  protected readonly group = inject(InputGroup);

  protected name = (option: object) => textOf(fieldOf(option, this.group.radioOptions()?.name));
  protected isChecked = (option: object) => !!fieldOf(option, 'checked');

  protected check(option: object, checked: boolean): void {
    Object.assign(option, { checked });
    this.group.pick(this.group.radioList());
  }
}
