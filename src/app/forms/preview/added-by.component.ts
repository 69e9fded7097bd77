import { Component, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { ShownPipe } from '../../shared/pipes/moment';
import type { FormSection } from '../model/form.types';

/** Who wrote an added note, and when. */
@Component({
  selector: 'app-added-by',
  imports: [ShownPipe, TranslatePipe],
  template: `
    {{ 'lbl_added_by' | translate }} <bdi>{{ section().authorName || ('N/A' | translate) }}</bdi> {{ 'on' | translate }}
    {{ section().authoredDate | shown: 'DAY_AND_TIME' }}
  `,
  host: { class: 'v-small v-quiet' },
})
export class AddedByComponent {
  readonly section = input.required<FormSection>();
}
