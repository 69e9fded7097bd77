import { Component, inject, input } from '@angular/core';
import { SLIDER_OPTIONS } from '../../../core/constants/slides';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { SlidesComponent } from '../../../shared/widgets/slides.component';
import type { DashboardElement } from '../../../core/settings/config.types';
import { DashboardState } from '../dashboard.state';
import { Taps } from './taps';

/** The provider's banners. */
@Component({
  selector: 'app-home-slides',
  imports: [SlidesComponent, TranslatePipe],
  template: `
    <app-slides [options]="options" [pager]="true">
      @for (slide of slides; track $index) {
        <button type="button" [style]="item().bannerCardStyle" (click)="taps.openHyperlink(slide)">
          <img [src]="slide.imageUrl" [alt]="'HOME#SLIDE#LABEL#BANNER' | translate: { n: $index + 1 }" />
        </button>
      }
    </app-slides>
  `,
  styles: `
    button {
      padding: 0;
      border-radius: var(--v-radius-l);
      background: var(--v-mist);
      overflow: hidden;
    }
    img {
      display: block;
      width: 100%;
      /* Keeps the place until the picture has come. */
      aspect-ratio: auto 350 / 144;
    }
  `,
  // A tap on a slide is no business of an element around the slides.
  host: { '(click)': '$event.stopPropagation()' },
})
export class HomeSlidesComponent {
  readonly item = input.required<DashboardElement>();

  protected readonly taps = inject(Taps);
  protected readonly slides = inject(DashboardState).slides;
  protected readonly options = SLIDER_OPTIONS.HEADER;
}
