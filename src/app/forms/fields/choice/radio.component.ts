import { Component } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { answerText } from '../../model/values';
import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';

/** One answer of several; a tap on the chosen one takes it back. */
@Component({
  selector: 'app-radio',
  imports: [FieldLabelComponent, MandatoryMessageComponent, TranslatePipe],
  template: `
    <app-field-label group [section]="section()" [field]="id" />
    <div
      class="in-options"
      role="radiogroup"
      [id]="id"
      [attr.aria-labelledby]="id + '-label'"
      [attr.aria-required]="section().mandatory === 'true' || null"
      [attr.aria-describedby]="isWrong() ? id + '-notice' : null"
    >
      @for (answer of section().options; track answer) {
        <label class="in-option" [class.in-chosen]="section().selected === answerText(answer)">
          <input
            type="radio"
            [name]="id"
            [checked]="section().selected === answerText(answer)"
            (click)="setValue(answerText(answer), $event)"
          />
          <span>{{ answer.localName | translate: 'LOCALE' : 'text' }}</span>
        </label>
      }
    </div>
    <app-mandatory [section]="section()" [field]="id" />
  `,
})
export class RadioComponent extends Type {
  protected readonly answerText = answerText;

  protected setValue(text: string, { detail }: MouseEvent): void {
    // The second half of a double tap would take the answer back.
    if (detail > 1) return;
    const isChosen = this.section().selected === text;
    this.section().completed = !isChosen;
    this.write(isChosen ? '' : text);
  }
}
