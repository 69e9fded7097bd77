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
      [attr.aria-labelledby]="group.label() ? group.labelId : null"
      [attr.aria-describedby]="group.errorId()"
    >
      @for (option of options(); track $index) {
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

  /** The form's own list where it holds one, so that a written or reset value shows. */
  protected options(): readonly object[] {
    const { value } = this.group;
    return Array.isArray(value) && value.length ? (value as object[]) : this.group.radioList();
  }

  protected check(option: object, checked: boolean): void {
    this.group.pick(this.options().map((one) => (one === option ? { ...one, checked } : one)));
  }
}
