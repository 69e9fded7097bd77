import { Component, booleanAttribute, effect, inject, input, output, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { FormPatient, FormTopic } from '../model/form.types';
import type {
  ClinicalFormParams,
  ConsultationNoteRequest,
  FormResponseEvent,
  FormTaskAction,
} from '../model/renderer.types';
import { checkFormFilled } from '../rules/completeness';
import { save } from '../rules/save';
import { SectionHostComponent } from '../section/section.component';
import { FieldEventsService } from '../state/field-events.service';
import { FormState } from '../state/form-state';
import { TopicOutcomesComponent } from './topic-outcomes.component';

/** Draws a form of the server, topic by topic, and hands the filled one to its page, which stores it. */
@Component({
  selector: 'app-clinicalform',
  imports: [IonButton, SectionHostComponent, TopicOutcomesComponent, TranslatePipe],
  providers: [FieldEventsService, FormState],
  template: `
    @for (topic of form.visibleTopics; track topic) {
      <section class="v-stack">
        <h2>
          <button type="button" class="v-row" (click)="openTopic(topic)">
            {{ topic.topicLocale || topic.topic | translate: 'LOCALE' : 'text' }}
          </button>
        </h2>
        @for (section of form.fieldsOf(topic); track section) {
          <app-section [section]="section" />
        }
        @if (topic.results) {
          <app-topic-outcomes [topic]="topic" />
        }
      </section>
    }
    @if (!disableFooter()) {
      <div class="v-foot">
        <ion-button (click)="save()">{{ 'btn_submit' | translate }}</ion-button>
      </div>
    }
  `,
})
export class ClinicalFormComponent {
  readonly params = input.required<ClinicalFormParams>();
  /** "CONVERSATION" asks one field after the other. */
  readonly displayType = input<string>();
  readonly showTopicTitle = input(true, { transform: booleanAttribute });
  readonly canShowBack = input(false, { transform: booleanAttribute });
  readonly disableFooter = input(false, { transform: booleanAttribute });
  /** Ways to complete a care task, each with a button in the place of "Submit". */
  readonly taskAction = input<FormTaskAction[]>();
  /** Attachments show as in a chat. */
  readonly chatAttachment = input(false, { transform: booleanAttribute });
  readonly encounter = input<unknown>();

  /** Null when the form can't be read. */
  readonly response = output<FormResponseEvent | null>();
  readonly onBack = output<null>();
  readonly onConsultationNoteOpen = output<ConsultationNoteRequest>();

  protected readonly form = inject(FormState);

  constructor() {
    effect(() => {
      const { concept, patient } = this.params();
      untracked(() => {
        const topics = concept.noteContent?.topics ?? [];
        topics.forEach((topic, index) => {
          topic.displayOption ??= 'E';
          topic._isOpen = !index;
        });
        this.form.begin({ topics, patient: patient as FormPatient });
      });
    });
  }

  /** A submission; pages with a button of their own call it too. */
  save(): void {
    const open = this.form.context.topics.find((topic) => topic._isOpen);
    if (open && !checkFormFilled(open)) return;
    const { concept, patient } = this.params();
    const response = save(this.form.context.topics, concept.noteCode, patient as FormPatient);
    this.response.emit({ response: { ...response, data: [concept] }, save: true });
  }

  protected openTopic(topic: FormTopic): void {
    for (const one of this.form.context.topics) one._isOpen = one.id === topic.id;
    this.form.changed();
  }
}
