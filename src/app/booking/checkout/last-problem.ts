import { DestroyRef, ElementRef, inject } from '@angular/core';

import { SamePage } from '../../core/navigation/same-page';
import { Toasts } from '../../core/ui/toasts';

/** What a checkout tells of its last try. */
export abstract class LastProblem {
  private readonly toasts = inject(Toasts);
  private readonly page = inject(DestroyRef);
  private readonly stay = inject(SamePage);

  /** Where that try stands, when it ended without a notice of its own. */
  problem?: string;
  /** The patient has stayed on the page since that try began: a sheet may open, and lead elsewhere. */
  protected isHere = () => true;

  protected beginTry(): void {
    this.problem = undefined;
    this.isHere = this.stay.fromNow();
  }

  protected tell(problem?: string): void {
    this.problem = problem;
    if (problem && (this.page.destroyed || !this.isHere())) void this.toasts.presentDangerToast(problem);
  }
}

/** For a checkout that its page provides: whether the page is still there, with no other above it. */
export function shownPage(): () => boolean {
  const page = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  return () => page.isConnected && !page.closest('.ion-page-hidden');
}
