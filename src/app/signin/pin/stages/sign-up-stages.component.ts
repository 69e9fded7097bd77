import { Component, afterRenderEffect, inject, input, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { WebPages } from '../../../core/device/web-pages';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { ValidationMessages } from '../../../shared/forms/validation-messages';
import { AuthNoInviteComponent } from '../../widgets/auth-noinvite.component';
import { FieldMessagesComponent } from '../../widgets/field-messages.component';
import { NumberRowComponent } from '../../widgets/number-row.component';
import { PinSignIn } from '../pin-sign-in';
import { PinSignUp } from '../pin-sign-up';
import type { Stage, StageHost } from '../stage.types';
import { CODE_HINT, StageCodeComponent } from './stage-code.component';
import { StageFieldComponent } from './stage-field.component';
import { StageFrameComponent } from './stage-frame.component';

/** The screens of a sign-up. What is typed on them, but for the number, goes when they are left. */
@Component({
  selector: 'app-sign-up-stages',
  imports: [
    AuthNoInviteComponent,
    FieldMessagesComponent,
    NumberRowComponent,
    ReactiveFormsModule,
    StageCodeComponent,
    StageFieldComponent,
    StageFrameComponent,
    TranslatePipe,
  ],
  providers: [PinSignUp],
  templateUrl: './sign-up-stages.component.html',
  styleUrls: ['./stage.css', './sign-up-stages.component.css'],
  host: { '(document:ionLoadingDidDismiss)': 'refocusCode()' },
})
export class SignUpStagesComponent {
  readonly stage = input.required<Stage>();
  readonly stages = input.required<StageHost>();

  private readonly webPages = inject(WebPages);
  protected readonly entries = inject(PinSignIn);
  protected readonly signUp = inject(PinSignUp);
  protected readonly fields = this.signUp.signUpForm.controls;
  protected readonly hint = inject(TranslatePipe).optional(CODE_HINT);
  protected readonly termsMessage = ValidationMessages.terms[0].message;

  private readonly numberRow = viewChild(NumberRowComponent);
  private readonly code = viewChild(StageCodeComponent);

  constructor() {
    afterRenderEffect(() => (this.numberRow() ?? this.code())?.focus());
  }

  protected forward(): void {
    void this.signUp.next(this.stages());
  }

  /** The loader of the code's request holds the focus until it is gone. */
  protected refocusCode(): void {
    setTimeout(() => this.code()?.focus());
  }

  protected openTerms(): void {
    this.webPages.openUrl('static/tos/');
  }
}
