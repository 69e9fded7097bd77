import { JsonPipe } from '@angular/common';
import { Component, inject } from '@angular/core';

import { MANDATORY, answer, question, topic } from '../../../sandbox/data/forms/fields';
import { SectionHostComponent } from '../../app/forms/section/section.component';
import { FieldEventsService } from '../../app/forms/state/field-events.service';
import { FormState } from '../../app/forms/state/form-state';
import { PageComponent } from '../../app/shared/widgets/page.component';

const languages = () => [
  answer('Arabic', 'العربية'),
  answer('English', 'الإنجليزية'),
  answer('French', 'الفرنسية'),
  answer('Hindi', 'الهندية'),
  answer('Tagalog', 'التاغالوغية'),
  answer('Urdu', 'الأردية'),
];

/** Drop-down fields by themselves: a whole form shows them as radio buttons and check boxes. */
@Component({
  selector: 'app-drop-downs-page',
  imports: [JsonPipe, PageComponent, SectionHostComponent],
  providers: [FieldEventsService, FormState],
  template: `
    <app-page heading="Drop-down fields">
      <div class="v-stack">
        @for (section of form.fieldsOf(topic); track section) {
          <app-section [section]="section" />
        }
        <pre dir="ltr" tabindex="0" aria-label="Record">{{ values() | json }}</pre>
      </div>
    </app-page>
  `,
})
export class DropDownsPage {
  protected readonly form = inject(FormState);
  protected readonly topic = topic('LANGUAGES', 'Languages', 'اللغات', [
    question('select', 'FIRST', 'Which language do you prefer?', 'أي لغة تفضل؟', { ...MANDATORY, answer: languages() }),
    question('select', 'ALL', 'Which languages do you speak?', 'ما اللغات التي تتحدثها؟', {
      multiSelect: true,
      answer: languages(),
      selected: 'Hindi,Arabic',
    }),
  ]);

  constructor() {
    this.form.begin({ topics: [Object.assign(this.topic, { _isOpen: true })] });
  }

  protected values = () => this.topic.sections.map(({ domainCode, selected }) => ({ domainCode, selected }));
}
