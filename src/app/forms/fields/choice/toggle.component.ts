import { Component } from '@angular/core';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { isMandatory, isSwitchedOn } from '../../model/values';
import { labelOf } from '../field-texts';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { OwnOrderPipe } from '../../../shared/pipes/own-order';
import { Type } from '../type';
import { isSecondTap } from './choice';

/** On or off. */
@Component({
  selector: 'app-toggle',
  imports: [MandatoryMessageComponent, OwnOrderPipe, TranslatePipe],
  template: `
    <label>
      <span>
        {{ (labelOf(section()) | translate: 'LOCALE' : 'text') || section().toggle | ownOrder }}
        @if (isMandatory(section())) {
          <span class="in-mark" aria-hidden="true">*</span>
        }
      </span>
      <input
        type="checkbox"
        role="switch"
        [id]="id"
        [checked]="isSwitchedOn(section())"
        [attr.aria-required]="isMandatory(section()) || null"
        [attr.aria-invalid]="isWrong() || null"
        [attr.aria-describedby]="isWrong() ? id + '-notice' : null"
        (click)="toggle($event)"
      />
    </label>
    <app-mandatory [section]="section()" [field]="id" />
  `,
  styles: `
    label {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--v-space-4);
      min-height: 56px;
    }
    input {
      position: relative;
      flex: none;
      width: 52px;
      height: 32px;
      margin: 0;
      border-radius: 16px;
      background: var(--v-control);
      appearance: none;
      transition: background var(--v-base) var(--v-ease);
    }
    input::before {
      position: absolute;
      inset-block-start: 4px;
      inset-inline-start: 4px;
      width: 24px;
      height: 24px;
      border-radius: 50%;
      background: #ffffff;
      content: '';
      transition: inset-inline-start var(--v-base) var(--v-ease);
    }
    input:checked {
      background: var(--ion-color-primary);
    }
    input:checked::before {
      inset-inline-start: 24px;
    }
    @media (prefers-reduced-motion: reduce) {
      input::before {
        transition: none;
      }
    }
  `,
})
export class ToggleComponent extends Type {
  protected readonly labelOf = labelOf;
  protected readonly isMandatory = isMandatory;
  protected readonly isSwitchedOn = isSwitchedOn;

  protected toggle(tap: MouseEvent): void {
    if (!isSecondTap(tap)) this.write(!isSwitchedOn(this.section()));
  }
}
