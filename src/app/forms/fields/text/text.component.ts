import { Component } from '@angular/core';

import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';

/** One line of text. */
@Component({
  selector: 'app-text',
  imports: [FieldLabelComponent, MandatoryMessageComponent],
  template: `
    <app-field-label [section]="section()" [field]="id" />
    <div class="in-field" [class.in-wrong]="isWrong()">
      <input
        #text
        class="in-text"
        type="text"
        [id]="id"
        [value]="section().selected ?? ''"
        [attr.aria-required]="section().mandatory === 'true' || null"
        [attr.aria-invalid]="isWrong() || null"
        [attr.aria-describedby]="isWrong() ? id + '-notice' : null"
        (input)="write(text.value)"
      />
    </div>
    <app-mandatory [section]="section()" [field]="id" />
  `,
})
export class TextComponent extends Type {}
