import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { SavedCardEntry } from '../device/device.types';
import { PlatformApi } from '../http/platform-api';
import { SessionStore } from '../session/session.store';

/** The person's payment cards as the server keeps them. A failed request fails the stream. */
@Injectable({ providedIn: 'root' })
export class SavedCardsService {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);

  getSavedCards(): Observable<{ savedCards?: SavedCardEntry[] }> {
    return this.api
      .post<{ savedCards?: SavedCardEntry[] }>('/payments/getSavedCards', this.person())
      .pipe(map((reply) => reply.data));
  }

  /** The server takes a list; it always holds the one card. */
  confirmDelete<T>(card: object): Observable<T> {
    return this.api
      .post<T>('/payments/deleteSavedCards', [{ ...this.person(), ...card }])
      .pipe(map((reply) => reply.data));
  }

  private person() {
    return { personId: this.session.getPersonId(), isBackgroundProcess: true };
  }
}
