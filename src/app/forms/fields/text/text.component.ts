import { Component } from '@angular/core';

import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';
import { listenToInput } from '../shared-starts';
import { isEmailField } from './email-address';
import { isPatientSearch } from './patient';
import { PatientSearchComponent } from './patient-search.component';

/** One line of text; for one code an e-mail address, for another the number of a patient. */
@Component({
  selector: 'app-text',
  imports: [FieldLabelComponent, MandatoryMessageComponent, PatientSearchComponent],
  template: `
    @if (isPatientSearch(section())) {
      <app-patient-search [section]="section()" />
    } @else {
      @let isEmail = isEmailField(section());
      <app-field-label [section]="section()" [field]="id" />
      <div class="in-field" [class.in-wrong]="isWrong()">
        <input
          #text
          class="in-text"
          [type]="isEmail ? 'email' : 'text'"
          [attr.autocomplete]="isEmail ? 'email' : null"
          [id]="id"
          [value]="section().selected ?? ''"
          [attr.aria-required]="isRequired() || null"
          [attr.aria-invalid]="isWrong() || null"
          [attr.aria-describedby]="isWrong() ? id + '-notice' : null"
          (input)="changeInText(text.value)"
        />
      </div>
      <app-mandatory [section]="section()" [field]="id" />
    }
  `,
})
export class TextComponent extends Type {
  protected readonly isEmailField = isEmailField;
  protected readonly isPatientSearch = isPatientSearch;

  protected changeInText(text: string): void {
    listenToInput(text, this.section());
    this.changed();
  }
}
