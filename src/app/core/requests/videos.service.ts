import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';

/** Promotional videos. */
@Injectable({ providedIn: 'root' })
export class VideosService {
  private readonly api = inject(PlatformApi);

  getPromotionalVideos<Video>(): Observable<Video[]> {
    const body = { isBackgroundProcess: true };
    return this.api.ask('/content/getActivePromotionalVideos', body, expects.listOrNone<Video>());
  }

  updateSeenStatusOnVideo(body: object): Observable<unknown> {
    return this.api.ask('/content/updateVideoSeenCount', body, expects.success());
  }

  /** Counts a booking that began at a video. */
  updateAppointmentCount(body: object): Observable<unknown> {
    return this.api.ask('/content/updateApptCountonVideo', body, expects.success());
  }
}
