import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { PlatformApi } from '../http/platform-api';

/** Promotional videos. Anything but a success with data fails the stream. */
@Injectable({ providedIn: 'root' })
export class VideosService {
  private readonly api = inject(PlatformApi);

  getPromotionalVideos<T>(): Observable<T> {
    return this.post('/content/getActivePromotionalVideos', { isBackgroundProcess: true });
  }

  updateSeenStatusOnVideo<T>(body: object): Observable<T> {
    return this.post('/content/updateVideoSeenCount', body);
  }

  /** Counts a booking that began at a video. */
  updateAppointmentCount<T>(body: object): Observable<T> {
    return this.post('/content/updateApptCountonVideo', body);
  }

  private post<T>(path: string, body: object): Observable<T> {
    return this.api.post<T | null>(path, body).pipe(
      map(({ status, data }) => {
        if (status !== 'SUCCESS' || !data) throw new Error(`No answer to ${path}`);
        return data;
      }),
    );
  }
}
