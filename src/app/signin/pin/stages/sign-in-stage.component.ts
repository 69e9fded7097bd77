import { Component, ElementRef, afterRenderEffect, inject, output, viewChild } from '@angular/core';
import { PermissionService } from '../../../core/permissions/permission.service';
import { applyRule, keepCode, replaceAll, takeWholeCode } from '../../../shared/inputs/kinds/typed-text';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { FieldMessagesComponent } from '../../widgets/field-messages.component';
import { NumberRowComponent } from '../../widgets/number-row.component';
import { PinSignIn } from '../pin-sign-in';
import { StageFrameComponent } from './stage-frame.component';

/** Only a server that has an account to try the app with gives this key a text. */
const ACCOUNT_HINT = 'SIGNIN#MOBILE#HINT#ACCOUNT';

/** Mobile number and PIN, and the one-time code once the server asks for it. */
@Component({
  selector: 'app-sign-in-stage',
  imports: [FieldMessagesComponent, NumberRowComponent, StageFrameComponent, TranslatePipe],
  templateUrl: './sign-in-stage.component.html',
  styleUrls: ['./stage.css', './sign-in-stage.component.css'],
  host: { '(document:ionLoadingDidDismiss)': 'refocusCode()' },
})
export class SignInStageComponent {
  readonly next = output<'FORGET' | undefined>();

  protected readonly entries = inject(PinSignIn);
  protected readonly isNumericPin = !inject(PermissionService).canViewOption('PASSBASEDLOGON');
  protected readonly hint = inject(TranslatePipe).optional(ACCOUNT_HINT);

  private readonly numberRow = viewChild.required(NumberRowComponent);
  private readonly codeField = viewChild<ElementRef<HTMLInputElement>>('code');
  private readonly refusal = viewChild<unknown, ElementRef<HTMLElement>>('refusal', { read: ElementRef });

  constructor() {
    afterRenderEffect(() => this.codeField()?.nativeElement.focus());
    afterRenderEffect(() => this.refusal()?.nativeElement.scrollIntoView({ block: 'nearest' }));
  }

  focusNumber(): void {
    this.numberRow().focus();
  }

  /** The request's loader may outlast the answer that asks for the code, and holds the focus until it is gone. */
  protected refocusCode(): void {
    setTimeout(() => {
      if (!this.entries.authorizeOTP) this.codeField()?.nativeElement.focus();
    });
  }

  /** The first digit of another code takes the place of a refused one: there is no room behind it. */
  protected takeCode(event: InputEvent): void {
    if (this.entries.hasWrongCode() && event.inputType === 'insertText') replaceAll(event);
    else takeWholeCode(event);
  }

  protected validateInput(field: HTMLInputElement): void {
    this.entries.authorizeOTP = applyRule(field, keepCode);
  }
}
