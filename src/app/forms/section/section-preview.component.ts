import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { pencil } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { labelOf } from '../fields/field-texts';
import type { FormSection } from '../model/form.types';
import { isGiven } from '../preview/display-values';
import { FormAnswerComponent } from '../preview/form-answer.component';
import { FormState } from '../state/form-state';

/** In a conversation these read like a chat. */
export const CHAT_TYPES = [
  'segment',
  'numericDecimalRange',
  'numericIntegerRange',
  'rating',
  'date',
  'file',
  'longText',
];

/** A field that can only be read now. */
@Component({
  selector: 'app-section-preview',
  imports: [FormAnswerComponent, IonIcon, TranslatePipe],
  template: `
    @let field = section();
    @if (field.type !== 'directiveLinkedField') {
      @let label = labelOf(field) | translate: 'LOCALE' : 'text';
      <div [class.chat]="isChat()">
        @if (field.type !== 'addendum') {
          <p class="question">{{ label }}</p>
        }
        @if (isGiven(field)) {
          <app-form-answer [section]="field" [name]="label" [bubbles]="isChat()" />
        } @else if (isChat()) {
          <button type="button" class="skipped" (click)="editSection()">
            {{ 'Not answered' | translate }} <ion-icon [icon]="pencil" aria-hidden="true" />
          </button>
        } @else if (field.type !== 'caption') {
          <span class="v-quiet" aria-hidden="true">–</span>
          <span class="v-hidden">{{ 'Not answered' | translate }}</span>
        }
      </div>
    }
  `,
  styleUrl: './section-preview.component.css',
})
export class SectionPreviewComponent {
  readonly section = input.required<FormSection>();

  private readonly form = inject(FormState);
  protected readonly labelOf = labelOf;
  protected readonly isGiven = isGiven;
  protected readonly pencil = pencil;

  protected isChat(): boolean {
    return !!this.form.context.isConversational && CHAT_TYPES.includes(this.section().type);
  }

  /** Asks a skipped step of a conversation again. */
  protected editSection(): void {
    const section = this.section();
    section._conversationCompleted = false;
    this.form.contextOf(section).topic._sectionTriggerPoint = Date.now();
    this.form.changed();
  }
}
