import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { withMinus } from '../../../shared/pipes/measured';
import type { FormSection } from '../../model/form.types';
import { noticesOf } from '../field-texts';

/** Stands under each field: what is missing there, or wrong. */
@Component({
  selector: 'app-mandatory',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (notices().length) {
      <div class="in-error" role="alert" [id]="field() + '-notice'">
        <ion-icon src="./assets/icon/error_circle.svg" aria-hidden="true" />
        <div>
          @for (notice of notices(); track notice) {
            <div>{{ withMinus(notice | translate) }}</div>
          }
        </div>
      </div>
    }
  `,
})
export class MandatoryMessageComponent {
  readonly section = input.required<FormSection>();
  /** The control's id, which names this as its description. */
  readonly field = input.required<string>();

  protected readonly withMinus = withMinus;
  protected readonly notices = () => noticesOf(this.section());
}
