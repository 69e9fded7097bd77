import { Component, inject, input } from '@angular/core';

import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { PromotionalVideos } from '../../videos/promotional-videos';
import { VideoThumbnailComponent } from '../../videos/video-thumbnail.component';
import { DashboardState } from '../dashboard.state';
import { SubjectComponent } from '../../../shared/widgets/subject.component';

/** The first of the provider's videos, and the way to all of them. */
@Component({
  selector: 'app-social-card',
  imports: [SubjectComponent, TranslatePipe, VideoThumbnailComponent],
  template: `
    <div class="head">
      <h2>{{ 'HOME#SOCIAL#HEADER' | translate }}</h2>
      <button type="button" class="v-link" (click)="videos.goToVideos()">
        {{ 'HOME#SOCIAL#BUTTON#SEEALL' | translate }}<app-subject [of]="['HOME#SOCIAL#HEADER' | translate]" />
      </button>
    </div>
    <p class="v-small v-quiet">{{ 'HOME#SOCIAL#MSG#EXPLORE' | translate }}</p>
    <ul>
      @for (video of shown(); track video.id) {
        <li><app-video-thumbnail [video]="video" (chosen)="videos.goToVideos(video)" /></li>
      }
    </ul>
  `,
  styleUrls: ['./card-head.css', '../../videos/thumbnails.css'],
  styles: `
    :host {
      display: contents;
    }
    p {
      margin-top: calc(-1 * var(--v-space-2));
    }
  `,
})
export class SocialCardComponent {
  readonly item = input.required<DashboardElement>();

  private readonly state = inject(DashboardState);
  protected readonly videos = inject(PromotionalVideos);

  protected shown() {
    return this.state.vidoeList.slice(0, this.item().config?.listCount ?? 0);
  }
}
