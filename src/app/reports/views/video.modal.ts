import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { closeOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';

/** A film over the whole screen. */
@Component({
  selector: 'app-video-modal',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div class="screen">
      <button type="button" [attr.aria-label]="'HEALTHPKG#SUCCESS#BUTTON#CLOSE' | translate" (click)="close()">
        <ion-icon [icon]="icon" aria-hidden="true" />
      </button>
      <video controls playsinline preload="auto" [attr.aria-label]="'REPORT#ATTACHMENT#VIDEO' | translate">
        <source type="video/mp4" [src]="url()" (error)="hasFailed = true" />
        {{ 'REPORT#VIDEO#UNSUPPORTED' | translate }}
      </video>
      @if (hasFailed) {
        <p role="alert">{{ 'LOADSTATE#FAILED' | translate }}</p>
      }
    </div>
  `,
  styles: `
    .screen {
      --v-ring: #fff;
      position: fixed;
      inset: 0;
      display: grid;
      place-content: center;
      grid-template-columns: minmax(0, 1fr);
      background: rgb(0 0 0 / 0.8);
      color: #fff;
      text-align: center;
    }
    button {
      position: absolute;
      inset-block-start: calc(env(safe-area-inset-top) + var(--v-space-2));
      inset-inline-end: var(--v-space-3);
      display: grid;
      place-items: center;
      width: var(--v-target);
      height: var(--v-target);
      border: 0;
      border-radius: 50%;
      background: none;
      font-size: 28px;
    }
    video {
      width: 100%;
      max-height: 80vh;
    }
  `,
})
export class VideoModal {
  static readonly dialogLabel = 'REPORT#ATTACHMENT#VIDEO';

  readonly url = input.required<string>();

  private readonly sheet = inject(IonModalToken);
  protected readonly icon = closeOutline;
  protected hasFailed = false;

  protected close(): void {
    void this.sheet.dismiss();
  }
}
