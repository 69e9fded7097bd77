import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { sheetClosings } from '../../core/platform/overlays';
import { Sheets } from '../../core/ui/sheets';
import { InsuranceModalComponent } from './insurance.modal';
import { promptTypeOf } from './prompt-types';
import type { PromptAnswer, PromptInputs, PromptOptions } from './prompt.types';

/** Opens the app's typed prompt. What follows from its answer is the opener's business. */
@Injectable({ providedIn: 'root' })
export class Prompts {
  private readonly sheets = inject(Sheets);
  private readonly translate = inject(TranslatePipe);
  private readonly router = inject(Router);
  private readonly fetching = new Set<string>();

  /** `Answer`: an `AddressAnswer` where the prompt is about one. */
  async open<Answer = Exclude<PromptAnswer, undefined>>(
    prompt: PromptInputs,
    options: PromptOptions = {},
  ): Promise<Answer | undefined> {
    const { title, body, ...type } = promptTypeOf(prompt);
    const { insists = type.insists, inTap = false } = options;
    if (body && !(await this.fetch(prompt.type, body))) return undefined;
    const label = this.translate.transform(title, 'LOCALE', 'name');
    const sheet = { label, dismissible: !insists };
    if (!inTap) return (await this.sheets.open<Answer>(InsuranceModalComponent, { prompt }, sheet)) ?? undefined;
    const { chosen } = await this.sheets.offer<Answer>(InsuranceModalComponent, { prompt }, sheet);
    return (await chosen) ?? undefined;
  }

  /**
   * Before the sheet, so that it rises at its full height. False: an earlier tap has asked for the same already, or the
   * patient has left the page that asks, or called it off.
   */
  private async fetch(type: string, body: () => Promise<unknown>): Promise<boolean> {
    if (this.fetching.has(type)) return false;
    this.fetching.add(type);
    const page = this.router.url;
    const closings = sheetClosings();
    try {
      await body();
      return page === this.router.url && closings === sheetClosings();
    } finally {
      this.fetching.delete(type);
    }
  }
}
