import { Injectable, inject } from '@angular/core';
import { filter, merge, switchMap, take } from 'rxjs';
import { loadTabRoutes } from '../routes/root';
import { SavedLoginStore } from '../core/session/saved-login.store';
import { AppStorageService } from '../core/storage/app-storage.service';
import { PageStack } from '../core/navigation/page-stack';

/** Fetches the home page before it is opened: beside the start's own waits with a saved login, else after the first page. */
@Injectable({ providedIn: 'root' })
export class HomePreload {
  private readonly storage = inject(AppStorageService);
  private readonly savedLogin = inject(SavedLoginStore);
  private readonly pages = inject(PageStack);

  listen(): void {
    const hasLogin$ = this.storage.secureStorageObject.pipe(
      filter(Boolean),
      switchMap(() => this.savedLogin.getFromAppStorage('LOGIN_PHONE')),
      filter(Boolean),
    );
    merge(hasLogin$, this.pages.settled$)
      .pipe(take(1))
      .subscribe(() => void loadTabRoutes().catch(() => undefined));
  }
}
