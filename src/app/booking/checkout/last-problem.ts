import { DestroyRef, ElementRef, inject } from '@angular/core';

import { Toasts } from '../../core/ui/toasts';

/** What a checkout tells of its last try. */
export abstract class LastProblem {
  private readonly toasts = inject(Toasts);
  private readonly page = inject(DestroyRef);

  /** Where that try stands, when it ended without a notice of its own. */
  problem?: string;

  protected tell(problem?: string): void {
    this.problem = problem;
    // The back button works while a request is under way.
    if (problem && this.page.destroyed) void this.toasts.presentDangerToast(problem);
  }
}

/** For a checkout that its page provides: whether the page is still there, with no other above it. */
export function shownPage(): () => boolean {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return () => page.isConnected && !page.closest('.ion-page-hidden');
}
