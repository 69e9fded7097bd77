import { DestroyRef, inject } from '@angular/core';

import { type StepPage, StepPages } from '../../core/ui/step-pages';
import { Toasts } from '../../core/ui/toasts';
import type { OrderEnd } from './checkout-run';

/** What a checkout tells of its last try. */
export abstract class LastProblem {
  private readonly toasts = inject(Toasts);
  private readonly life = inject(DestroyRef);
  private readonly pages = inject(StepPages);

  /** Where that try stands, when it ended without a notice of its own. */
  problem?: string;
  /** The page on which that try has begun. */
  protected page!: StepPage;

  protected beginTry(): void {
    this.problem = undefined;
    this.page = this.pages.now(this.life);
  }

  /**
   * To be awaited before a sheet tells how the try has ended. Who is elsewhere reads the `heading` at once, a label key,
   * and the sheet waits for his return. False when the page has gone.
   */
  protected inFront({ end }: OrderEnd, heading: string): Promise<boolean> {
    return this.page.inFront(end === 'taken' ? 'TIME#SLOT#UNAVAILABLE#MSG' : heading);
  }

  protected tell(problem?: string): void {
    this.problem = problem;
    if (problem && !this.page.isInFront()) void this.toasts.presentDangerToast(problem);
  }
}
