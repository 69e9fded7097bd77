import { AsyncPipe } from '@angular/common';
import { Component, DestroyRef, inject, input } from '@angular/core';
import type { OnInit } from '@angular/core';
import { TranslatePipe } from '../translate/translate.pipe';
import { LoaderContentService } from './loader-content.service';
import type { LoaderKey } from './loader-content.service';

const TICK_MS = 30;

/** Covers the screen during a slow lookup and names the stage that it is in. */
@Component({
  selector: 'app-full-screen-loader',
  imports: [AsyncPipe, TranslatePipe],
  template: `
    <div class="track" aria-hidden="true"><div class="bar"></div></div>
    @if (contents.content$ | async; as content) {
      <div class="stage" role="status">
        <img [src]="content.image" alt="Loader Image" width="100" height="100" />
        <p>{{ content.text | translate }}</p>
      </div>
    }
  `,
  styles: `
    :host {
      position: absolute;
      inset: 0;
      display: block;
      background: rgb(0 0 0 / 0.4);
      backdrop-filter: contrast(0.6) brightness(0.75) blur(6px);
    }
    .track {
      position: absolute;
      inset-block-start: 53%;
      inset-inline: 10%;
      height: 8px;
      border-radius: var(--v-radius-full);
      background: #ffffff;
      overflow: hidden;
    }
    .bar {
      position: absolute;
      inset-block: 0;
      left: 0;
      width: 100px;
      border-radius: inherit;
      background: var(--ion-color-primary);
      animation: to-and-fro 4s linear infinite;
    }
    .stage {
      position: absolute;
      inset-block-start: calc(53% + 8px + var(--v-space-6));
      inset-inline: 10%;
      text-align: center;
      color: #ffffff;
    }
    .stage p {
      margin: var(--v-space-4) 0 0;
      font: var(--v-type-heading);
    }
    @keyframes to-and-fro {
      50% {
        left: calc(100% - 100px);
      }
    }
  `,
})
export class FullScreenLoaderComponent implements OnInit {
  readonly type = input.required<LoaderKey>();

  protected readonly contents = inject(LoaderContentService);
  private readonly destroyed = inject(DestroyRef);
  private progress = 0;
  private increasing = true;

  ngOnInit(): void {
    this.contents.setContent(this.type());
    const timer = setInterval(() => this.tick(), TICK_MS);
    this.destroyed.onDestroy(() => clearInterval(timer));
  }

  /** The progress only times the change of stage; it isn't shown. */
  private tick(): void {
    this.progress += this.increasing ? 1 : -1;
    if (this.progress > 0 && this.progress < 100) return;
    this.increasing = !this.increasing;
    this.contents.nextContent();
  }
}
