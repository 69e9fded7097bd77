import { Injectable, inject } from '@angular/core';
import { BehaviorSubject, catchError, of } from 'rxjs';
import type { Observable } from 'rxjs';
import { AppStorageService } from './app-storage.service';

export interface FirstTimeSignIn {
  isFirstTime?: boolean;
  status?: string;
}

/** How far the tour through the app has come on this device. */
@Injectable({ providedIn: 'root' })
export class AppTourStatus {
  private readonly storage = inject(AppStorageService);
  private readonly firstTime = new BehaviorSubject<FirstTimeSignIn>({});

  checkFirstTimeLogin(): void {
    this.storage
      .getFromAppStorage('APP_TOUR_STATUS')
      .pipe(catchError(() => of(null)))
      .subscribe((status) => {
        if (!status) this.firstTime.next({ isFirstTime: true });
      });
  }

  /** Replays its latest value; an empty record at first. */
  getFirstTimeSignin(): Observable<FirstTimeSignIn> {
    return this.firstTime.asObservable();
  }

  updateAppTourStatus(status: string): void {
    void this.storage.setToAppStorage('APP_TOUR_STATUS', status);
    this.firstTime.next({ isFirstTime: false, status });
  }
}
