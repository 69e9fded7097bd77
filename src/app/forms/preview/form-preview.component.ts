import { Component, booleanAttribute, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { FormTopic } from '../model/form.types';

/** A filled form, to read. */
@Component({
  selector: 'app-form-preview',
  imports: [TranslatePipe],
  template: `
    @for (topic of topics(); track $index) {
      <h2>{{ topic.topicLocale || topic.topic | translate: 'LOCALE' : 'text' }}</h2>
      @for (section of topic.sections; track $index) {
        <p>{{ section.question || section.domainName | translate: 'LOCALE' : 'text' }}: {{ section.selected }}</p>
      }
    }
  `,
})
export class FormPreviewComponent {
  readonly topics = input<FormTopic[]>();
  readonly borderColor = input('#d6d6d6');
  readonly isEventInfo = input(false, { transform: booleanAttribute });
  readonly showTopicTitle = input(true, { transform: booleanAttribute });
}
