import { Component, inject, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { PermissionService } from '../../../core/permissions/permission.service';
import { CodeBoxesComponent } from '../../../shared/inputs/code-boxes.component';
import { applyRule, keepCode } from '../../../shared/inputs/kinds/typed-text';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { latinDigits } from '../../../shared/inputs/phone-number';
import { ValidationMessages, messagesOf } from '../../../shared/forms/validation-messages';
import { FieldMessagesComponent } from '../../widgets/field-messages.component';
import { PinSignIn } from '../pin-sign-in';
import { StageFrameComponent } from './stage-frame.component';

/** Not every server gives these keys a text; the hint only one that has an account to try the app with. */
const NEW_PASSWORD = 'SIGNIN#MOBILE#LABEL#NEWPASSWORD';
const SEND_CODE = 'SIGNIN#MOBILE#BUTTON#SENDOTP';
const CODE_HINT = 'SIGNIN#MOBILE#HINT#CODE';

/** A new PIN for the number entered before, proved by a one-time code. */
@Component({
  selector: 'app-reset-stage',
  imports: [CodeBoxesComponent, FieldMessagesComponent, ReactiveFormsModule, StageFrameComponent, TranslatePipe],
  templateUrl: './reset-stage.component.html',
  styleUrl: './stage.css',
})
export class ResetStageComponent {
  readonly next = output();
  readonly prev = output();

  private readonly translate = inject(TranslatePipe);
  protected readonly entries = inject(PinSignIn);
  protected readonly fields = this.entries.resetForm.controls;
  protected readonly pinFields = [
    { name: 'pin', label: this.translate.optional(NEW_PASSWORD) ? NEW_PASSWORD : 'SIGNIN#MOBILE#LABEL#PASSWORD' },
    { name: 'confirmPin', label: 'SIGNIN#MOBILE#LABEL#CPASSWORD' },
  ] as const;
  protected readonly sendLabel = this.translate.optional(SEND_CODE) ? SEND_CODE : 'SIGNIN#MOBILE#BUTTON#RESENDOTP';
  protected readonly hint = this.translate.optional(CODE_HINT);
  protected readonly isNumericPin = !inject(PermissionService).canViewOption('PASSBASEDLOGON');

  protected messages(name: 'pin' | 'confirmPin'): string[] {
    return messagesOf(this.fields[name], ValidationMessages[name]).map((key) => this.translate.transform(key));
  }

  protected validateInput(field: HTMLInputElement): void {
    this.fields.otp.setValue(applyRule(field, (text) => keepCode(latinDigits(text))));
  }
}
