import { Component, inject, input } from '@angular/core';

import { LanguageService } from '../../../core/language/language.service';
import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { PromotionalVideos } from '../../videos/promotional-videos';
import { VideoThumbnailComponent } from '../../videos/video-thumbnail.component';
import { DashboardState } from '../dashboard.state';

/** The first of the provider's videos, and the way to all of them. */
@Component({
  selector: 'app-social-card',
  imports: [TranslatePipe, VideoThumbnailComponent],
  template: `
    <div class="head">
      <h2>{{ 'HOME#SOCIAL#HEADER' | translate }}</h2>
      <button type="button" class="v-link" (click)="videos.goToVideos()">
        {{ 'HOME#SOCIAL#BUTTON#SEEALL' | translate
        }}<span class="v-hidden">{{ comma }}{{ 'HOME#SOCIAL#HEADER' | translate }}</span>
      </button>
    </div>
    <p class="v-small v-quiet">{{ 'HOME#SOCIAL#MSG#EXPLORE' | translate }}</p>
    <ul>
      @for (video of shown(); track video.id) {
        <li><app-video-thumbnail [video]="video" (chosen)="videos.goToVideos(video)" /></li>
      }
    </ul>
  `,
  styleUrl: './card-head.css',
  styles: `
    :host {
      display: contents;
    }
    p {
      margin-top: calc(-1 * var(--v-space-2));
    }
    ul {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: var(--v-space-2);
      margin: 0;
      padding: 0;
      list-style: none;
    }
  `,
})
export class SocialCardComponent {
  readonly item = input.required<DashboardElement>();

  protected readonly comma = inject(LanguageService).getComma();
  private readonly state = inject(DashboardState);
  protected readonly videos = inject(PromotionalVideos);

  protected shown() {
    return this.state.vidoeList.slice(0, this.item().config?.listCount ?? 0);
  }
}
