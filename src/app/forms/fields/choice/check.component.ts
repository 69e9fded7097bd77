import { Component } from '@angular/core';

import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';
import { AnswersComponent } from './answers.component';
import { tapAnswer } from './choice';

/** One answer, or as many as the patient likes. */
@Component({
  selector: 'app-check',
  imports: [AnswersComponent, FieldLabelComponent, MandatoryMessageComponent],
  template: `
    <app-field-label group [section]="section()" [field]="id" />
    <app-answers
      [section]="section()"
      [field]="id"
      [several]="section().trueType === 'checkbox'"
      (tapped)="listenToEvent($event)"
    />
    <app-mandatory [section]="section()" [field]="id" />
  `,
})
export class CheckComponent extends Type {
  protected listenToEvent(text: string): void {
    tapAnswer(this.section(), text);
    this.changed();
  }
}
