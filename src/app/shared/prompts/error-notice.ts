import { Injectable, inject } from '@angular/core';

import { Sheets } from '../../core/ui/sheets';
import { ErrorModalComponent, FailedRequest } from './error-modal.component';
import { ERROR_SCREENS, ErrorScreenType } from './error-screens';

export interface ErrorNoticeOptions {
  error?: FailedRequest | null;
  /** No way on is offered: the notice can't be closed at all. */
  hideHome?: boolean;
}

/** Opens the error notice. Its callers decide whether one is due and where "HOME" leads. */
@Injectable({ providedIn: 'root' })
export class ErrorNotice {
  private readonly sheets = inject(Sheets);

  /** Answers once the notice can be seen, with what it will be closed with. */
  async present(
    type: ErrorScreenType,
    { error, hideHome = false }: ErrorNoticeOptions = {},
  ): Promise<{ closed: Promise<string | undefined> }> {
    const sheet = await this.sheets.present(
      ErrorModalComponent,
      { type, error, hideHome },
      { label: ERROR_SCREENS[type].heading, dismissible: !hideHome, locked: hideHome },
    );
    return { closed: sheet.onDidDismiss<string>().then(({ data }) => data) };
  }
}
