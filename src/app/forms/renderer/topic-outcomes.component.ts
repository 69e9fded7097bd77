import { Component, inject, input } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { FormTopic } from '../model/form.types';
import { FormState } from '../state/form-state';

/** The score of a topic, and what it means. */
@Component({
  selector: 'app-topic-outcomes',
  imports: [TranslatePipe],
  template: `
    @if (form.interpretationOf(topic()); as result) {
      <p>{{ 'Score' | translate }} {{ result.score }} {{ result.value }}</p>
    }
  `,
})
export class TopicOutcomesComponent {
  readonly topic = input.required<FormTopic>();

  protected readonly form = inject(FormState);
}
