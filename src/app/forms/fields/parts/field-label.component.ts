import { Component, booleanAttribute, input } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { canBeAnswered } from '../../model/field-types';
import type { FormSection } from '../../model/form.types';
import { isMandatory } from '../../model/values';
import { labelOf } from '../field-texts';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';

/** What a field is called. For one with several controls, which are a group named by this. */
@Component({
  selector: 'app-field-label',
  imports: [OwnOrderPipe, TranslatePipe],
  template: `
    @let text = section().type === 'addendum' ? ('Addendum' | translate) : (label() | translate: 'LOCALE' : 'text');
    @if (group()) {
      <!-- A group can't say by itself that it is mandatory. -->
      <span class="in-label" [id]="field() + '-label'">
        {{ text | ownOrder }}
        @if (hasMark()) {
          <span class="in-mark">*</span>
        }
      </span>
    } @else {
      <label class="in-label" [id]="field() + '-label'" [attr.for]="field()">
        {{ text | ownOrder }}
        @if (hasMark()) {
          <span class="in-mark" aria-hidden="true">*</span>
        }
      </label>
    }
  `,
})
export class FieldLabelComponent {
  readonly section = input.required<FormSection>();
  /** The control's id. */
  readonly field = input.required<string>();
  readonly group = input(false, { transform: booleanAttribute });

  protected readonly label = () => labelOf(this.section());
  /** What is worked out needs no mark. */
  protected readonly hasMark = () => isMandatory(this.section()) && canBeAnswered(this.section());
}
