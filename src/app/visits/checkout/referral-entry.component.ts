import {
  Component,
  ElementRef,
  Injector,
  type OnInit,
  afterNextRender,
  inject,
  model,
  signal,
  viewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';

import { MOBILE_INPUT_CONFIG } from '../../core/constants/options';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { CustomInputGroupComponent } from '../../shared/inputs/input-group.component';

/** Who has sent the patient: a question that opens a field. */
@Component({
  selector: 'app-referral-entry',
  imports: [CustomInputGroupComponent, FormsModule, TranslatePipe],
  template: `
    @if (isOpen()) {
      <app-custom-input-group
        #field
        label="REFERRAL#BLOCK#INP#REFERRALCODE"
        [type]="control.type === 'text' ? 'code' : control.type"
        [minLength]="control.minLength"
        [maxLength]="control.maxLength"
        [regexValidation]="control.regex"
        [(ngModel)]="code"
      />
    } @else {
      <button type="button" class="v-link" (click)="open()">
        {{ 'REFERRAL#BLOCK#QUES#REFERRALCODE' | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class ReferralEntryComponent implements OnInit {
  readonly code = model('');

  private readonly injector = inject(Injector);
  private readonly field = viewChild('field', { read: ElementRef<HTMLElement> });

  protected readonly isOpen = signal(false);
  protected readonly control = MOBILE_INPUT_CONFIG;

  /** A code that will be sent must be seen. */
  ngOnInit(): void {
    this.isOpen.set(!!this.code());
  }

  protected open(): void {
    this.isOpen.set(true);
    const focus = () => (this.field()?.nativeElement as HTMLElement | undefined)?.querySelector('input')?.focus();
    afterNextRender(focus, { injector: this.injector });
  }
}
