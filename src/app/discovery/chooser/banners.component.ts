import { Component, inject, input } from '@angular/core';

import { WebPages } from '../../core/device/web-pages';
import type { HomeSlide } from '../../core/settings/configuration.types';
import { SLIDER_OPTIONS } from '../../core/constants/slides';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SlidesComponent } from '../../shared/widgets/slides.component';

/** The provider's banners above a list. */
@Component({
  selector: 'app-chooser-banners',
  imports: [SlidesComponent, TranslatePipe],
  template: `
    <app-slides [options]="options">
      @for (slide of slides(); track $index) {
        @if (slide['hyperlink']) {
          <button type="button" (click)="openHyperlink(slide)">
            <img
              [src]="slide['imageUrl']"
              [alt]="'SLIDES#LABEL#POSITION' | translate: { n: $index + 1, all: $count }"
            />
          </button>
        } @else {
          <div><img alt="" [src]="slide['imageUrl']" /></div>
        }
      }
    </app-slides>
  `,
  styles: `
    button {
      padding: 0;
      border: 0;
      background: none;
    }
    img {
      display: block;
      width: 100%;
      border-radius: var(--v-radius-l);
    }
  `,
})
export class BannersComponent {
  private readonly pages = inject(WebPages);

  readonly slides = input.required<HomeSlide[]>();
  protected readonly options = SLIDER_OPTIONS.SPECIALITY;

  protected openHyperlink(slide: HomeSlide): void {
    this.pages.openInAppBrowser(String(slide['hyperlink']), '_system');
  }
}
