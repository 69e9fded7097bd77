import { Component, input } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { FormSection } from '../../model/form.types';

/** Stands for a field whose type the app can't draw. No page uses it yet. */
@Component({
  selector: 'app-error',
  imports: [TranslatePipe],
  template: `<p class="v-quiet">{{ section().type }} {{ 'is not developed yet' | translate }}</p>`,
})
export class FieldErrorComponent {
  readonly section = input.required<FormSection>();
}
