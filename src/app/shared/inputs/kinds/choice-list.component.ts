import { Component, inject, input } from '@angular/core';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { isClearing } from '../entries';
import { ArrowKeysDirective } from '../../directives/arrow-keys.directive';

export interface Choice {
  option: object;
  text: string;
  current: boolean;
}

/** A short list to choose one from, in a bottom sheet. */
@Component({
  selector: 'app-choice-list',
  imports: [ArrowKeysDirective, TranslatePipe],
  template: `
    <h2 class="v-title">{{ title() | translate }}</h2>
    <div class="rows" role="listbox" [appArrowKeys]="false" [attr.aria-label]="title() | translate">
      @for (choice of choices(); track choice) {
        <button
          type="button"
          class="v-row"
          role="option"
          [attr.aria-selected]="choice.current"
          (click)="choose(choice)"
        >
          @let clears = isClearing(choice.option);
          <span class="v-grow v-strong" [class.clears]="clears">{{ choice.text }}</span>
          @if (!clears) {
            <span class="v-radio" [class.v-on]="choice.current"></span>
          }
        </button>
      } @empty {
        <p class="v-empty v-quiet">{{ 'FINDDOC#LBL#NO#DATA' | translate }}</p>
      }
    </div>
  `,
  styleUrl: './choice-list.component.css',
})
export class ChoiceListComponent {
  private readonly dialog = inject(IonModalToken);

  readonly title = input<string>();
  readonly choices = input<Choice[]>([]);
  protected readonly isClearing = isClearing;

  protected choose(choice: Choice): void {
    void this.dialog.dismiss(choice.option);
  }
}
