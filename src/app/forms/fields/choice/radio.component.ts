import { Component } from '@angular/core';

import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';
import { AnswersComponent } from './answers.component';
import { tapAnswer } from './choice';

/** One answer of several; a tap on the chosen one takes it back. */
@Component({
  selector: 'app-radio',
  imports: [AnswersComponent, FieldLabelComponent, MandatoryMessageComponent],
  template: `
    <app-field-label group [section]="section()" [field]="id" />
    <app-answers [section]="section()" [field]="id" (tapped)="setValue($event)" />
    <app-mandatory [section]="section()" [field]="id" />
  `,
})
export class RadioComponent extends Type {
  protected setValue(text: string): void {
    tapAnswer(this.section(), text);
    this.changed();
  }
}
