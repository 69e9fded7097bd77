import { Component, booleanAttribute, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { labelOf } from '../fields/field-texts';
import { OwnOrderPipe } from '../../shared/pipes/own-order';
import type { FormSection, FormTopic } from '../model/form.types';
import { isCodified } from '../model/values';
import { conditionaltopic, sectionfilter } from '../rules/filters';
import { AddedByComponent } from './added-by.component';
import { DirectiveLinkedPrintPreviewComponent } from './directive-linked-print-preview.component';
import { isGiven, noteTitleOf, printedAnswer, titleOf } from './display-values';
import { FormAnswerComponent } from './form-answer.component';
import { PictureAddresses } from './picture-addresses';

interface ShownTopic {
  topic: FormTopic;
  title: string;
  /** An added note, under its author. */
  note?: FormSection;
  fields: { section: FormSection; label: string }[];
}

/** A filled form, to read. It changes nothing in it, and fills in no defaults: nobody gave those answers. */
@Component({
  selector: 'app-form-preview',
  imports: [AddedByComponent, DirectiveLinkedPrintPreviewComponent, FormAnswerComponent, OwnOrderPipe, TranslatePipe],
  template: `
    @for (shown of shownTopics(); track shown.topic) {
      <section [class.event]="isEventInfo()" [style.border-color]="borderColor()">
        @if (shown.title) {
          <h2 [id]="shown.topic.id ?? ''">{{ shown.title | ownOrder }}</h2>
          @if (shown.note) {
            <app-added-by [section]="shown.note" />
          }
        }
        @for (field of shown.fields; track field.section) {
          @let isAnswered = isGiven(field.section);
          @if (field.section.type === 'directiveLinkedField') {
            <div class="field"><app-directive-linked-print-preview [s]="field.section" /></div>
          } @else if (isAnswered || !isCodified(field.section)) {
            <div class="field">
              @if (field.label) {
                <p class="question" [class.text]="field.section.type === 'caption'">{{ field.label | ownOrder }}</p>
              }
              @if (isAnswered) {
                <app-form-answer [section]="field.section" [name]="field.label" />
              } @else if (field.section.type !== 'caption') {
                <span class="v-quiet" aria-hidden="true">–</span>
                <span class="v-hidden">{{ 'Not answered' | translate }}</span>
              }
            </div>
          }
        }
      </section>
    }
  `,
  styleUrl: './form-preview.component.css',
})
export class FormPreviewComponent {
  readonly topics = input<FormTopic[]>();
  /** Of the frame around each topic. */
  readonly borderColor = input('#d6d6d6');
  /** The look of an entry in a record. */
  readonly isEventInfo = input(false, { transform: booleanAttribute });
  readonly showTopicTitle = input(true, { transform: booleanAttribute });

  private readonly language = inject(LanguageService).getCurrentLanguage();
  private readonly translate = inject(TranslatePipe);
  private readonly pictures = inject(PictureAddresses);
  protected readonly isCodified = isCodified;
  protected readonly isGiven = isGiven;

  protected readonly shownTopics = computed<ShownTopic[]>(() => {
    const topics = conditionaltopic(this.topics() ?? []).filter(({ sections }) => sections?.length);
    return topics
      .filter(({ displayOption }) => displayOption !== 'H')
      .map((topic) => ({ topic, ...this.headingOf(topic, topics.length > 1), fields: this.fieldsOf(topic) }));
  });

  /** A copy of the form with each answer that is shown as it reads here: for a printer, which can't look anything up. */
  printed(): FormTopic[] {
    const fields = new Map(
      this.shownTopics().flatMap((shown) => shown.fields.map(({ section, label }) => [section, label])),
    );
    const print = (section: FormSection): FormSection =>
      fields.has(section) && isGiven(section)
        ? {
            ...section,
            ...printedAnswer(section, this.translate, this.language, this.pictures),
            key: fields.get(section),
          }
        : section;
    return (this.topics() ?? []).map((topic) => ({ ...topic, sections: topic.sections?.map(print) }));
  }

  private headingOf(topic: FormTopic, isOneOfSeveral: boolean): Pick<ShownTopic, 'title' | 'note'> {
    if (!this.showTopicTitle()) return { title: '' };
    if (topic.type !== 'addendum') return { title: titleOf(topic, this.translate) };
    if (!isOneOfSeveral) return { title: '' };
    const first = topic.sections![0];
    return { title: noteTitleOf(topic, this.translate), note: first.addendum ? first : undefined };
  }

  private fieldsOf(topic: FormTopic): ShownTopic['fields'] {
    return sectionfilter(topic.sections, topic).map((section) => ({
      section,
      label: section.type === 'addendum' ? '' : this.textOf(labelOf(section)),
    }));
  }

  private textOf(texts: unknown): string {
    return this.translate.transform(texts, 'LOCALE', 'text');
  }
}
