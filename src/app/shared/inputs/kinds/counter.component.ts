import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { add, remove } from 'ionicons/icons';

import { InputGroup } from '../input-group';
import { stepDown, stepUp } from './counter-steps';
import { applyRule, keepDigits, keepTyped } from './typed-text';
import { TypedFieldDirective } from './typed-field.directive';

/** A number with a minus and a plus button. */
@Component({
  selector: 'app-counter',
  imports: [IonIcon, TypedFieldDirective],
  template: `
    <div class="in-counter" role="group" [attr.aria-labelledby]="group.labelId">
      <button
        type="button"
        class="v-icon-round"
        [attr.aria-label]="'− ' + group.incrementMultiple()"
        [disabled]="number() <= group.minIncrement()"
        (click)="decrementCounter()"
      >
        <ion-icon name="remove" aria-hidden="true" />
      </button>
      <div class="in-field" [class.in-wrong]="group.isWrong()" [class.in-fixed]="group.readonly()">
        <input
          appTypedField
          class="in-text"
          type="text"
          inputmode="numeric"
          placeholder="0"
          [readOnly]="group.readonly() || group.incrementonly()"
          (input)="typed($any($event.target))"
        />
      </div>
      <button
        type="button"
        class="v-icon-round"
        [attr.aria-label]="'+ ' + group.incrementMultiple()"
        [disabled]="number() >= group.maxIncrement()"
        (click)="incrementCounter()"
      >
        <ion-icon name="add" aria-hidden="true" />
      </button>
    </div>
  `,
})
export class CounterComponent {
  protected readonly group = inject(InputGroup);

  constructor() {
    addIcons({ add, remove });
  }

  protected number(): number {
    return Number(this.group.value) || 0;
  }

  protected typed(field: HTMLInputElement): void {
    const cut = keepTyped(this.group.maxLength(), null);
    this.group.typed(applyRule(field, (text) => keepDigits(cut(text))));
  }

  protected decrementCounter(): void {
    this.moveTo(stepDown(this.number(), this.range()));
  }
  protected incrementCounter(): void {
    this.moveTo(stepUp(this.number(), this.range()));
  }

  private range() {
    const { incrementMultiple, minIncrement, maxIncrement } = this.group;
    return { step: incrementMultiple(), min: minIncrement(), max: maxIncrement() };
  }
  private moveTo(next: number | null): void {
    if (next !== null) this.group.pick(next);
  }
}
