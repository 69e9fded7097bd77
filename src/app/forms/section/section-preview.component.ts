import { Component, input } from '@angular/core';

import type { FormSection } from '../model/form.types';
import { FieldLabelComponent } from '../fields/parts/field-label.component';

/** A field that can only be read now. */
@Component({
  selector: 'app-section-preview',
  imports: [FieldLabelComponent],
  template: `
    <app-field-label group field="" [section]="section()" />
    <p>{{ section().selected }}</p>
  `,
})
export class SectionPreviewComponent {
  readonly section = input.required<FormSection>();
}
