import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { star, starOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { fieldOf, isSameValue, textOf } from '../entries';
import { InputGroup } from '../input-group';

/** One of several options, drawn as radio buttons, segments, stars or pictures. */
@Component({
  selector: 'app-radio-buttons',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div
      role="radiogroup"
      [class]="'in-options in-' + group.type()"
      [attr.aria-labelledby]="group.labelId"
      [attr.aria-required]="group.required() || null"
      [attr.aria-invalid]="group.isWrong() || null"
      [attr.aria-describedby]="group.errorId()"
    >
      @for (option of group.radioList(); track $index) {
        <label class="in-option" [class.in-chosen]="isChosen(option)">
          <input
            type="radio"
            [name]="group.id"
            [checked]="isChosen(option)"
            [disabled]="group.readonly()"
            (change)="choose(option)"
          />
          @if (group.type() !== 'rating') {
            <span>{{ text(option, 'name') | translate }}</span>
          } @else {
            <span class="v-hidden">{{ text(option, 'name') | translate }}</span>
            @if (group.radioOptions()?.image) {
              <img alt="" [src]="text(option, isChosen(option) ? 'selectedicon' : 'unselectedicon')" />
            } @else {
              <ion-icon aria-hidden="true" [name]="isChosen(option) ? 'star' : 'star-outline'" />
            }
          }
        </label>
      }
    </div>
  `,
})
export class RadioButtonsComponent {
  protected readonly group = inject(InputGroup);

  constructor() {
    addIcons({ star, starOutline });
  }

  protected text(option: object, field: 'name' | 'selectedicon' | 'unselectedicon'): string {
    return textOf(fieldOf(option, this.group.radioOptions()?.[field]));
  }

  protected isChosen(option: object): boolean {
    return isSameValue(fieldOf(option, this.group.radioOptions()?.value), this.group.value);
  }

  protected choose(option: object): void {
    this.group.pick(fieldOf(option, this.group.radioOptions()?.value));
  }
}
