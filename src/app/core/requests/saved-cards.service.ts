import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { SavedCardEntry } from '../device/device.types';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';
import { SessionStore } from '../session/session.store';

interface SavedCards {
  savedCards?: SavedCardEntry[];
}

/** The person's payment cards as the server keeps them. A failed request fails the stream. */
@Injectable({ providedIn: 'root' })
export class SavedCardsService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);

  getSavedCards(): Observable<SavedCards> {
    return this.api.ask('/payments/getSavedCards', this.person(), expects.recordOrNone<SavedCards>('savedCards'));
  }

  /** The server takes a list; it always holds the one card. */
  confirmDelete<T>(card: object): Observable<T> {
    return this.api.ask('/payments/deleteSavedCards', [{ ...this.person(), ...card }], expects.success<T>());
  }

  private person() {
    return { personId: this.session.getPersonId(), isBackgroundProcess: true };
  }
}
