import { Component } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { star, starOutline } from 'ionicons/icons';

import { FieldLabelComponent } from '../parts/field-label.component';
import { MandatoryMessageComponent } from '../parts/mandatory-message.component';
import { Type } from '../type';

/** Stars. */
@Component({
  selector: 'app-rating',
  imports: [FieldLabelComponent, IonIcon, MandatoryMessageComponent],
  template: `
    <app-field-label group [section]="section()" [field]="id" />
    <div
      class="in-rating"
      role="radiogroup"
      [id]="id"
      [attr.aria-labelledby]="id + '-label'"
      [attr.aria-required]="isRequired() || null"
      [attr.aria-invalid]="isWrong() || null"
      [attr.aria-describedby]="isWrong() ? id + '-notice' : null"
    >
      @for (slot of section().range; track $index) {
        <label class="in-option">
          <input type="radio" [name]="id" [checked]="stars() === $index + 1" (change)="rate($index)" />
          <span class="v-hidden">{{ $index + 1 }}</span>
          <ion-icon aria-hidden="true" [name]="$index < stars() ? 'star' : 'star-outline'" />
        </label>
      }
    </div>
    <app-mandatory [section]="section()" [field]="id" />
  `,
  styles: `
    .in-rating {
      justify-content: flex-start;
    }
  `,
})
export class RatingComponent extends Type {
  constructor() {
    super();
    addIcons({ star, starOutline });
  }

  protected stars(): number {
    return Number(this.section().selected) || 0;
  }

  protected rate(index: number): void {
    this.write(index + 1);
  }
}
