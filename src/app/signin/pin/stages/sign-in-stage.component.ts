import { Component, ElementRef, afterRenderEffect, inject, output, viewChild } from '@angular/core';
import { applyRule, keepCode } from '../../../shared/inputs/kinds/typed-text';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { LineIconComponent } from '../../../shared/widgets/line-icon.component';
import { latinDigits, loadNumberRules } from '../../forms/phone-number';
import { CountryChipComponent } from '../../widgets/country-chip.component';
import { FieldMessagesComponent } from '../../widgets/field-messages.component';
import { PinSignIn } from '../pin-sign-in';
import { StageFrameComponent } from './stage-frame.component';

/** Only a server that has an account to try the app with gives this key a text. */
const ACCOUNT_HINT = 'SIGNIN#MOBILE#HINT#ACCOUNT';

/** Mobile number and PIN, and the one-time code once the server asks for it. */
@Component({
  selector: 'app-sign-in-stage',
  imports: [CountryChipComponent, FieldMessagesComponent, LineIconComponent, StageFrameComponent, TranslatePipe],
  templateUrl: './sign-in-stage.component.html',
  styleUrls: ['./stage.css', './sign-in-stage.component.css'],
  host: { '(document:ionLoadingDidDismiss)': 'refocusCode()' },
})
export class SignInStageComponent {
  readonly next = output<'FORGET' | undefined>();
  readonly changeCountry = output();

  protected readonly entries = inject(PinSignIn);
  protected readonly hint = inject(TranslatePipe).optional(ACCOUNT_HINT);

  private readonly numberField = viewChild.required<ElementRef<HTMLInputElement>>('number');
  private readonly codeField = viewChild<ElementRef<HTMLInputElement>>('code');
  private readonly refusal = viewChild<unknown, ElementRef<HTMLElement>>('refusal', { read: ElementRef });

  constructor() {
    // At hand by the time the number is typed.
    void loadNumberRules();
    afterRenderEffect(() => this.codeField()?.nativeElement.focus());
    afterRenderEffect(() => this.refusal()?.nativeElement.scrollIntoView({ block: 'nearest' }));
  }

  /** Not away from a field in which a quick patient already types. */
  focusNumber(): void {
    if (!(document.activeElement instanceof HTMLInputElement)) this.numberField().nativeElement.focus();
  }

  /** The request's loader may outlast the answer that asks for the code, and holds the focus until it is gone. */
  protected refocusCode(): void {
    setTimeout(() => {
      if (!this.entries.authorizeOTP) this.codeField()?.nativeElement.focus();
    });
  }

  protected clearNumber(): void {
    this.entries.phoneNumber = null;
    this.numberField().nativeElement.focus();
  }

  protected validateInput(field: HTMLInputElement): void {
    this.entries.authorizeOTP = applyRule(field, (text) => keepCode(latinDigits(text)));
  }
}
