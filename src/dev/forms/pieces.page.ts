import { Component } from '@angular/core';

import { FieldErrorComponent } from '../../app/forms/fields/parts/field-error.component';
import { MandatoryMessageComponent } from '../../app/forms/fields/parts/mandatory-message.component';
import { FormDatePipe, FormDateTimePipe, FormTimePipe } from '../../app/forms/fields/parts/moment.pipes';
import { CodeNameTextPipe, FormulaSumPipe } from '../../app/forms/fields/parts/value.pipes';
import type { FormSection } from '../../app/forms/model/form.types';
import { PageComponent } from '../../app/shared/widgets/page.component';

/** What the fields of a form have for small things, and no page places by itself. */
@Component({
  selector: 'app-pieces-page',
  imports: [
    CodeNameTextPipe,
    FieldErrorComponent,
    FormDatePipe,
    FormDateTimePipe,
    FormTimePipe,
    FormulaSumPipe,
    MandatoryMessageComponent,
    PageComponent,
  ],
  template: `
    <app-page heading="Small pieces of forms">
      <div class="v-stack">
        <p>{{ moment | date }}</p>
        <p>{{ moment | datetime }}</p>
        <p>{{ moment | time }}</p>
        <p>
          <bdi>2 tablets + 3 tablets = {{ sections | formula: sum }}</bdi>
        </p>
        <p>{{ 'D1#Dr. Reem Al-Zahrani' | codeName }}</p>
        <app-error [section]="unknown" />
        <app-mandatory field="empty" [section]="empty" />
      </div>
    </app-page>
  `,
})
export class PiecesPage {
  protected readonly moment = new Date(2026, 0, 5, 18, 30);
  protected readonly sections: FormSection[] = [
    { type: 'text', domainCode: 'MORNING', selected: '2 tablets' },
    { type: 'text', domainCode: 'EVENING', selected: '3 tablets' },
  ];
  protected readonly sum: FormSection = { type: 'formula', formulaVariables: ['MORNING', 'EVENING'] };
  protected readonly unknown: FormSection = { type: 'hologram' };
  protected readonly empty: FormSection = { type: 'text', mandatory: 'true', selected: '' };
}
