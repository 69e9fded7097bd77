import { Component } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { MeasuredPipe } from '../../../shared/pipes/measured';
import { hasValueOrZero } from '../../model/values';
import { FieldLabelComponent } from '../parts/field-label.component';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { Type } from '../type';

/** What the form works out from other fields. The pass of the form's rules computes it. */
@Component({
  selector: 'app-formula',
  imports: [FieldLabelComponent, MeasuredPipe, OwnOrderPipe, TranslatePipe],
  template: `
    <app-field-label group [section]="section()" [field]="id" />
    <output class="result" [attr.aria-labelledby]="id + '-label'">
      <strong class="v-title v-number">{{ getScore() | measured }}</strong>
      @if (section().results && section().selectedInterpretation; as band) {
        <span class="band">
          <span class="v-small v-quiet">{{ 'lbl_interpretation' | translate }}</span>
          <strong>{{ band | ownOrder }}</strong>
        </span>
      }
    </output>
  `,
  styles: `
    .result {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: var(--v-space-1) var(--v-space-4);
      min-height: 64px;
      padding: var(--v-space-2) var(--v-space-4);
      border-radius: var(--v-radius-m);
      background: var(--v-mist);
    }
    .band {
      display: grid;
    }
    strong {
      font-weight: 700;
    }
  `,
})
export class FormulaComponent extends Type {
  protected getScore(): string {
    const { selected } = this.section();
    return hasValueOrZero(selected) ? String(selected) : '–';
  }
}
