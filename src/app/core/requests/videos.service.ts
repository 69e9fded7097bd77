import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';

/** Promotional videos. Anything but a success with data fails the stream. */
@Injectable({ providedIn: 'root' })
export class VideosService {
  private readonly api = inject(PlatformApi);

  getPromotionalVideos<Video>(): Observable<Video[]> {
    const body = { isBackgroundProcess: true };
    return this.api.ask('/content/getActivePromotionalVideos', body, expects.list<Video>());
  }

  updateSeenStatusOnVideo<T>(body: object): Observable<T> {
    return this.ask('/content/updateVideoSeenCount', body);
  }

  /** Counts a booking that began at a video. */
  updateAppointmentCount<T>(body: object): Observable<T> {
    return this.ask('/content/updateApptCountonVideo', body);
  }

  private ask<T>(path: string, body: object): Observable<T> {
    return this.api.ask(path, body, expects.data<T>(Boolean));
  }
}
