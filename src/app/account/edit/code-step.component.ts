import { Component, type OnInit, input, output } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { CustomInputGroupComponent } from '../../shared/inputs/input-group.component';

/** Takes the one-time code that was sent to a new number or address. */
@Component({
  selector: 'app-code-step',
  imports: [CustomInputGroupComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    <div class="v-centred">
      <h2>{{ heading() | translate }}</h2>
      <bdi class="v-quiet" dir="ltr">{{ sentTo() }}</bdi>
    </div>
    <app-custom-input-group type="otp" [formControl]="code()" />
    <p class="v-small v-quiet v-centred">{{ hint() | translate }}</p>
    <div class="links">
      <button type="button" class="v-link" (click)="resend.emit()">
        {{ 'SIGNIN#MOBILE#BUTTON#RESENDOTP' | translate }}
      </button>
      <button type="button" class="v-link" (click)="prev.emit()">{{ prevLabel() | translate }}</button>
    </div>
  `,
  styleUrl: './edit-mode.css',
  styles: `
    bdi {
      overflow-wrap: anywhere;
    }
    .links {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      column-gap: var(--v-space-8);
    }
  `,
})
export class CodeStepComponent implements OnInit {
  readonly code = input.required<FormControl<string>>();
  readonly sentTo = input.required<string>();
  /** Label keys. */
  readonly heading = input.required<string>();
  readonly hint = input.required<string>();
  readonly prevLabel = input.required<string>();

  readonly resend = output();
  readonly prev = output();

  /** A code that was typed before belongs to another number or address. */
  ngOnInit(): void {
    this.code().reset();
  }
}
