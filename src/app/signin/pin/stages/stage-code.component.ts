import { Component, ElementRef, input, viewChild } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { CodeBoxesComponent } from '../../../shared/inputs/code-boxes.component';
import { applyRule, keepCode } from '../../../shared/inputs/kinds/typed-text';

/** Only a server that has an account to try the app with gives this key a text. */
export const CODE_HINT = 'SIGNIN#MOBILE#HINT#CODE';

/** The one-time code in its six cells, and where it comes from. */
@Component({
  selector: 'app-stage-code',
  imports: [CodeBoxesComponent, TranslatePipe],
  template: `
    <div>
      <label class="in-label" for="stage-code">{{ 'SIGNIN#MOBILE#LABEL#OTP' | translate }}</label>
      <app-code-boxes [digits]="control().value">
        <input
          #code
          id="stage-code"
          inputmode="numeric"
          autocomplete="one-time-code"
          placeholder="000000"
          aria-describedby="stage-code-hint"
          [value]="control().value"
          (input)="validateInput(code)"
        />
      </app-code-boxes>
    </div>
    <p id="stage-code-hint" class="v-small v-quiet">{{ 'SIGNIN#MOBILE#LABEL#CHECKOTP' | translate }}</p>
  `,
  styleUrl: './stage.css',
})
export class StageCodeComponent {
  readonly control = input.required<FormControl<string>>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('code');

  focus(): void {
    this.field().nativeElement.focus();
  }

  protected validateInput(field: HTMLInputElement): void {
    this.control().setValue(applyRule(field, keepCode));
  }
}
