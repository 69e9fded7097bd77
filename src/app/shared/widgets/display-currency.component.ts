import { Component, computed, inject, input } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import { MoneyService } from '../../core/language/money.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { writtenAmount } from '../../core/util/amounts';

const SIZES = {
  xxsmall: '0.625rem',
  xsmall: '0.75rem',
  small: '0.875rem',
  medium: '1rem',
  large: '1.117rem',
  xlarge: '1.25rem',
  /** Size and weight of the text around it. */
  inherit: 'inherit',
};
export type AmountSize = keyof typeof SIZES;
export type Amount = number | string | null | undefined;

const PRIMARY = 'var(--ion-color-primary)';
const REDUCED = 'var(--ion-color-danger)';

/** An amount with its currency and, when it was reduced, the former one struck through. */
@Component({
  selector: 'app-display-currency',
  imports: [TranslatePipe],
  template: `
    @if (hasAmount()) {
      <bdi
        class="amount"
        [class.plain]="amountSize() === 'inherit'"
        [style.color]="colour()"
        [style.font-size]="sizes[amountSize()]"
        >{{ written(amount(), !!prefix()) }}{{ suffix() ? ' ' + suffix() : '' }}</bdi
      >
    }
    @if (former()) {
      &ngsp;<s [style.font-size]="sizes[actAmountSize()]">
        @if (hasAmount()) {
          <!-- A plain blank at its start would be lost, and the two words read as one. -->
          <span class="v-hidden">&nbsp;{{ 'AMOUNT#LABEL#INSTEADOF' | translate }}&ngsp;</span>
        }
        <bdi>{{ written(former()) }}</bdi>
      </s>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex-direction: column;
      align-items: flex-end;
      font-variant-numeric: tabular-nums;
    }
    :host(.row) {
      flex-flow: row wrap;
      align-items: center;
      gap: 5px;
    }
    :host(.inline) {
      display: inline;
    }
    bdi {
      white-space: nowrap;
    }
    .amount {
      font-weight: 700;
    }
    .plain {
      font-weight: inherit;
    }
    s {
      color: var(--ion-color-medium);
    }
  `,
  host: { '[class]': 'displayDirection()' },
})
export class DisplayCurrencyComponent {
  readonly amount = input<Amount>();
  readonly actualAmount = input<Amount>();
  /** A minus sign before the amount. */
  readonly prefix = input<unknown>(false);
  readonly suffix = input<string | null>();
  /** Number of decimals; -1 takes those that the amount has. */
  readonly roundOff = input(-1);
  /** Not read; callers still give it. */
  readonly isOff = input<unknown>(false);
  readonly amountSize = input<AmountSize>('medium');
  readonly actAmountSize = input<AmountSize>('medium');
  readonly theme = input('app');
  readonly primaryTextColor = input(false);
  readonly displayDirection = input<'column' | 'row' | 'inline'>('column');

  protected readonly sizes = SIZES;
  private readonly currency = inject(MoneyService).getCurrency();
  private readonly currencyLeads = inject(LanguageService).getAppDirection() === 'ltr';

  /** Some servers name it where nothing came off, as "0" or as the amount itself. */
  protected readonly former = computed(() => {
    const former = this.actualAmount();
    return [0, Number(this.amount() ?? NaN)].includes(Number(former)) ? undefined : former;
  });
  protected readonly hasAmount = computed(() => !!this.amount() || this.amount() === 0);
  protected readonly colour = computed(() => {
    if (this.primaryTextColor()) return PRIMARY;
    if (this.theme() === 'app') return this.former() ? REDUCED : PRIMARY;
    return this.theme() === 'black' ? 'var(--ion-text-color)' : this.theme();
  });

  /** "SAR 180.00", but the amount first in Arabic, as each is written. */
  protected written(amount: Amount, isTakenOff = false): string {
    const text = writtenAmount(amount, this.roundOff());
    if (this.currencyLeads) return `${isTakenOff ? '− ' : ''}${this.currency} ${text}`;
    // Isolated, so that the sign stays at the left of its digits.
    return `${isTakenOff ? `\u2066−${text}\u2069` : text} ${this.currency}`;
  }
}
