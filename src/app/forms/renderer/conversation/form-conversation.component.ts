import { Component, booleanAttribute, inject, input, output } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { SectionHostComponent } from '../../section/section.component';
import { FormState } from '../../state/form-state';

/** The open topic of a form as a chat: one field is asked after the other. */
@Component({
  selector: 'app-form-conversation',
  imports: [SectionHostComponent, TranslatePipe],
  template: `
    @for (topic of form.visibleTopics; track topic) {
      @for (section of form.fieldsOf(topic); track section) {
        <app-section [section]="section" />
      }
    }
    <button type="button" [disabled]="isBusy()" (click)="submitted.emit(undefined)">
      {{ 'btn_submit' | translate }}
    </button>
  `,
})
export class FormConversationComponent {
  /** While the form is on its way. */
  readonly isBusy = input(false, { transform: booleanAttribute });
  /** The patient sends the form. The word, such as "VIDEO", is what he chose in the outcome panel: `routeToType`. */
  readonly submitted = output<string | undefined>();

  protected readonly form = inject(FormState);
}
