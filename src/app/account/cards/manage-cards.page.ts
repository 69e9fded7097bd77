import { Component, inject, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { cardOutline, shieldCheckmarkOutline, trashOutline } from 'ionicons/icons';
import { catchError, finalize, map, takeUntil, tap, throwError, type Observable } from 'rxjs';

import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { CARD_BRAND_ICONS } from '../../core/constants/icons';
import { getCardArray } from '../../core/device/card-list';
import type { SavedCard } from '../../core/device/device.types';
import { isRefused } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { Steps } from '../../core/http/steps';
import { SavedCardsService } from '../../core/requests/saved-cards.service';
import { SessionStore } from '../../core/session/session.store';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { Prompts } from '../../shared/prompts/prompts';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load, type Loadable, type LoadState } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { StatusBadgeComponent } from '../../shared/widgets/status-badge.component';

/** The cards that were saved while paying; here they can only be deleted. */
@Component({
  selector: 'app-manage-cards',
  imports: [EmptyStateComponent, IonIcon, LoadStateComponent, PageComponent, StatusBadgeComponent, TranslatePipe],
  providers: [Steps],
  templateUrl: './manage-cards.page.html',
  styleUrl: './manage-cards.page.css',
})
export class ManageCardsPage implements Loadable {
  private readonly service = inject(SavedCardsService);
  private readonly session = inject(SessionStore);
  private readonly prompts = inject(Prompts);
  private readonly notices = inject(FailureNotices);
  private readonly toasts = inject(Toasts);

  protected readonly savedCards = new Load(() => this.getSavedCards());
  private readonly isDeleting = signal(false);
  private readonly steps = inject(Steps);
  protected readonly icons = { cardOutline, shieldCheckmarkOutline, trashOutline };

  constructor() {
    this.load();
  }

  state(): LoadState {
    return this.isDeleting() ? 'loading' : this.savedCards.state();
  }

  load(): void {
    this.savedCards.load();
  }

  protected iconOf({ cardType }: SavedCard): string {
    return CARD_BRAND_ICONS[cardType]?.icon ?? CARD_BRAND_ICONS.DEFAULT.icon;
  }

  /** The card's button goes with the list, so `heading` takes the focus. */
  protected async deleteCard(card: SavedCard, heading: HTMLElement): Promise<void> {
    const answer = await this.steps.alone(() => this.prompts.open({ type: 'DELETESAVEDCARD' }));
    if (answer !== 'DELETE') return;
    heading.focus({ preventScroll: true });
    this.confirmDelete(card);
  }

  private getSavedCards(): Observable<SavedCard[]> {
    return this.service.getSavedCards().pipe(map(({ savedCards }) => getCardArray(savedCards)));
  }

  private confirmDelete(card: SavedCard): void {
    const tell = this.notices.unlessTold();
    const withdrawFailures = this.toasts.failuresUntilNow();
    this.isDeleting.set(true);
    this.service
      .confirmDelete(card)
      .pipe(
        catchError((failure: unknown) => this.unlessGone(card, failure)),
        tap(withdrawFailures),
        takeUntil(this.session.sessionCleared$),
        finalize(() => this.isDeleting.set(false)),
      )
      .subscribe({ next: () => this.load(), error: () => tell(GENERAL_MESSAGE) });
  }

  /** Passes the failure on, unless only the answer was lost. */
  private unlessGone({ tokenName }: SavedCard, failure: unknown): Observable<unknown> {
    if (isRefused(failure)) return throwError(() => failure);
    return this.getSavedCards().pipe(
      tap((cards) => {
        if (cards.some((card) => card.tokenName === tokenName)) throw failure;
      }),
    );
  }
}
