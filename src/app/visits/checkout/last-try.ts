import { DestroyRef, inject } from '@angular/core';

import { Steps } from '../../core/http/steps';
import { type StepPage, StepPages } from '../../core/ui/step-pages';
import { Toasts } from '../../core/ui/toasts';

/** The steps of a page on which something is ordered, and what it tells of the last try. */
export abstract class LastTry extends Steps {
  protected readonly toasts = inject(Toasts);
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

  protected tell(problem?: string): void {
    this.problem = problem;
    if (problem && !this.page.isInFront()) void this.toasts.presentDangerToast(problem);
  }
}
