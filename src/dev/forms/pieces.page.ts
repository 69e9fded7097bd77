import { Component } from '@angular/core';

import { FieldErrorComponent } from '../../app/forms/fields/parts/field-error.component';
import { MandatoryMessageComponent } from '../../app/forms/fields/parts/mandatory-message.component';
import { FormDatePipe, FormDateTimePipe, FormTimePipe } from '../../app/forms/fields/parts/moment.pipes';
import { CodeNameTextPipe, FormulaSumPipe } from '../../app/forms/fields/parts/value.pipes';
import type { FormSection } from '../../app/forms/model/form.types';
import { PageComponent } from '../../app/shared/widgets/page.component';

/** What fields of forms are made of, each on its own. */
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
      <dl class="v-price">
        <div>
          <dt>Date</dt>
          <dd>{{ '2026-01-05T00:00:00.000Z' | date }}</dd>
        </div>
        <div>
          <dt>Date and time</dt>
          <dd>{{ time | datetime }}</dd>
        </div>
        <div>
          <dt>Time</dt>
          <dd>
            <bdi>{{ time | time }}</bdi>
          </dd>
        </div>
        <div>
          <dt>Sum of 3 and 4.9</dt>
          <dd>{{ fields | formula: sum }}</dd>
        </div>
        <div>
          <dt>Name in "D1#Dr. Reem Al-Zahrani"</dt>
          <dd>{{ 'D1#Dr. Reem Al-Zahrani' | codeName }}</dd>
        </div>
      </dl>
      <app-error [section]="unknown" />
      <app-mandatory field="piece" [section]="missing" />
    </app-page>
  `,
})
export class PiecesPage {
  protected readonly time = '2026-01-05T14:30:00+03:00';
  protected readonly fields: FormSection[] = [
    { type: 'numericInteger', domainCode: 'A', selected: 3 },
    { type: 'numericDecimal', domainCode: 'B', selected: 4.9 },
  ];
  protected readonly sum: FormSection = { type: 'formula', formulaVariables: ['A', 'B'] };
  protected readonly unknown: FormSection = { type: 'hologram' };
  protected readonly missing: FormSection = { type: 'text', mandatory: 'true', selected: '' };
}
