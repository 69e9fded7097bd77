import { Injectable, inject } from '@angular/core';
import { TranslatePipe } from '../core/translate/translate.pipe';
import { Sheets } from '../core/ui/sheets';
import { InsuranceModalComponent } from './insurance.modal';
import { promptTypeOf } from './prompt-types';
import type { PromptAnswer, PromptInputs, PromptOptions } from './prompt.types';

/** Opens the app's typed prompt. What follows from its answer is the opener's business. */
@Injectable({ providedIn: 'root' })
export class Prompts {
  private readonly sheets = inject(Sheets);
  private readonly translate = inject(TranslatePipe);

  /** `Answer`: an `AddressAnswer` where the prompt is about one. */
  async open<Answer = Exclude<PromptAnswer, undefined>>(
    prompt: PromptInputs,
    options: PromptOptions = {},
  ): Promise<Answer | undefined> {
    const { title, body, ...type } = promptTypeOf(prompt);
    const { insists = type.insists, swipe = false } = options;
    // The sheet rises at its full height.
    await body?.();
    const label = this.translate.transform(title, 'LOCALE', 'name');
    const sheet = { label, dismissible: !insists, swipe };
    return (await this.sheets.open<Answer>(InsuranceModalComponent, { prompt }, sheet)) ?? undefined;
  }
}
