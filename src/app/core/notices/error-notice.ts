import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LanguageService } from '../language/language.service';
import { OverlaysPort } from '../platform/overlays';
import { Sheets } from '../ui/sheets';
import { loadLabelTable } from '../labels/label-table';
import type { FailedRequest } from './error-modal.component';
import type { ErrorScreenType } from './error-screens';

export interface ErrorNoticeOptions {
  error?: FailedRequest | null;
  /** No way on is offered: the notice can't be closed at all. */
  hideHome?: boolean;
}

const loadModal = () => import('./error-modal.component');

/** Opens the error notice. Its callers decide whether one is due and where "HOME" leads. */
@Injectable({ providedIn: 'root' })
export class ErrorNotice {
  private readonly overlays = inject(OverlaysPort);
  private readonly sheets = inject(Sheets);
  private readonly language = inject(LanguageService);

  private readonly picture = new Image();

  /** Answers once the notice can be seen, with what it will be closed with and the way to close it without a result. */
  async present(
    type: ErrorScreenType,
    { error, hideHome = false }: ErrorNoticeOptions = {},
  ): Promise<{ closed: Promise<string | undefined>; close: () => void }> {
    // A start can fail before the patient's language is known and its texts are there.
    if (!this.language.hasLanguage()) await firstValueFrom(this.language.languageUpdated$);
    const [{ ErrorModalComponent, ERROR_SCREENS }] = await Promise.all([
      loadModal(),
      loadLabelTable(this.language.getCurrentLanguage()),
    ]);
    const sheet = await this.sheets.present(
      ErrorModalComponent,
      { type, error, hideHome },
      { label: ERROR_SCREENS[type].heading, dismissible: !hideHome, locked: hideHome },
    );
    return {
      closed: sheet.onDidDismiss<string>().then(({ data }) => data),
      close: () => void sheet.dismiss(),
    };
  }

  /** Fetches all that the notice of a lost network needs: once it is due, a browser can't fetch any more. */
  async keepAtHand(): Promise<void> {
    const [{ ERROR_SCREENS }] = await Promise.all([loadModal(), this.overlays.prepare()]);
    this.picture.src = ERROR_SCREENS.NONETWORK.picture;
  }
}
