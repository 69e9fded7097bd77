import {
  Component,
  DestroyRef,
  type ElementRef,
  afterNextRender,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { play } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { type PromotionalVideo, PromotionalVideos } from './promotional-videos';

/** A video without sound, which leads to the player. It loads and plays only while it can be seen. */
@Component({
  selector: 'app-video-thumbnail',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button
      type="button"
      [attr.aria-label]="video().title || ('PROMOTIONALVIDEO#LABEL#PLAY' | translate)"
      (click)="chosen.emit()"
    >
      <span class="film">
        <i [class.hidden]="!isLoading"></i>
        <video
          #player
          aria-hidden="true"
          tabindex="-1"
          loop
          playsinline
          preload="auto"
          disablepictureinpicture
          disableremoteplayback
          (loadeddata)="isLoading = false"
          (error)="isLoading = false"
        ></video>
        <span class="sign"><ion-icon [icon]="playIcon" aria-hidden="true" /></span>
      </span>
      @if (video().title; as title) {
        <span class="title" dir="auto">{{ title }}</span>
      }
    </button>
  `,
  styles: `
    button {
      display: block;
      width: 100%;
      padding: 0;
      border: 0;
      border-radius: var(--v-radius-m);
      background: none;
      text-align: start;
    }
    .film {
      position: relative;
      display: block;
      aspect-ratio: 9 / 16;
      border-radius: var(--v-radius-m);
      background: var(--v-mist);
      overflow: hidden;
    }
    .title {
      display: block;
      margin-top: var(--v-space-2);
      font: var(--v-type-caption);
      overflow-wrap: break-word;
    }
    i,
    video {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }
    i {
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
    .hidden {
      display: none;
    }
    .sign {
      position: absolute;
      inset: auto var(--v-space-2) var(--v-space-2) auto;
      display: grid;
      place-items: center;
      width: 32px;
      height: 32px;
      border-radius: 50%;
      background: #fff;
      color: var(--ion-color-primary);
      font-size: 18px;
    }
  `,
})
export class VideoThumbnailComponent {
  readonly video = input.required<PromotionalVideo>();
  readonly chosen = output();

  private readonly videos = inject(PromotionalVideos);
  private readonly player = viewChild.required<ElementRef<HTMLVideoElement>>('player');
  protected isLoading = true;
  protected readonly playIcon = play;

  constructor() {
    const observer = new IntersectionObserver((entries) => this.follow(entries[entries.length - 1].isIntersecting));
    afterNextRender(() => observer.observe(this.player().nativeElement));
    inject(DestroyRef).onDestroy(() => observer.disconnect());
  }

  private follow(isSeen: boolean): void {
    const player = this.player().nativeElement;
    if (!isSeen) return player.pause();
    const address = this.videos.addressOf(this.video());
    if (!address) return;
    // As an attribute it would only say how the player begins.
    player.muted = true;
    if (!player.src || player.error) player.src = address;
    // The browser may refuse, to save power.
    if (!matchMedia('(prefers-reduced-motion: reduce)').matches) player.play().catch(() => undefined);
  }
}
