import { Injectable, inject } from '@angular/core';
import { Sheets } from '../core/ui/sheets';
import { InsuranceModalComponent } from './insurance.modal';
import { promptTypeOf } from './prompt-types';
import type { PromptAnswer, PromptInputs } from './prompt.types';

/** Opens the app's typed prompt. What follows from its answer is the opener's business. */
@Injectable({ providedIn: 'root' })
export class Prompts {
  private readonly sheets = inject(Sheets);

  async open(prompt: PromptInputs): Promise<PromptAnswer> {
    const { title, insists } = promptTypeOf(prompt);
    const options = { label: title, dismissible: !insists, swipe: false };
    return (await this.sheets.open<PromptAnswer>(InsuranceModalComponent, { prompt }, options)) ?? undefined;
  }
}
