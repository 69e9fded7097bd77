import { NgTemplateOutlet } from '@angular/common';
import { Component, type TemplateRef, computed, inject, input } from '@angular/core';

import type { DashboardElement } from '../../../core/settings/config.types';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { AppointmentFilterPipe } from './appointment-filter';
import { Dispatcher } from '../actions/dispatcher';
import type { OnDemandAttributes, PackageClassificationTile } from '../../../packages/data/home-packages';

/** Tiles that the app makes from its own data; the configuration says which, how they look and where they lead. */
@Component({
  selector: 'app-on-demand-card',
  imports: [AppointmentFilterPipe, NgTemplateOutlet, TranslatePipe],
  template: `
    @let list = tiles() | appointmentFilter: content().filters;
    @if (list.length) {
      @if (item().header) {
        <ng-container [ngTemplateOutlet]="header()" />
      }
      @if (look(); as design) {
        <ul class="tiles" [style]="content().style">
          @for (tile of list; track tile.label) {
            <li>
              <button type="button" class="tile" [class]="design" (click)="checkOnDemandClick(tile)">
                <img alt="" loading="lazy" [src]="tile.image || placeholder" />
                <span class="name v-strong">{{ tile.label | translate }}</span>
              </button>
            </li>
          }
        </ul>
      }
    }
  `,
  styleUrl: './tiles.css',
})
export class OnDemandCardComponent {
  readonly item = input.required<DashboardElement>();
  /** Draws the element's own header. */
  readonly header = input.required<TemplateRef<unknown>>();
  readonly attributes = input.required<OnDemandAttributes>();

  private readonly dispatcher = inject(Dispatcher);
  protected readonly content = computed(() => this.item().content ?? {});
  protected readonly tiles = computed(() => {
    const { attribute = '' } = this.content();
    return Object.hasOwn(this.attributes(), attribute) ? this.attributes()[attribute as keyof OnDemandAttributes] : [];
  });
  /** The label on the picture, or below it. */
  protected readonly look = computed(
    () => ({ PACKAGEVIEWTYPE1: 'over', PACKAGEVIEWTYPE2: 'below' })[this.content().template ?? ''],
  );
  protected readonly placeholder = './assets/icon/dashboard/package-placeholder.png';

  /** What the configuration says goes before what the tile says. */
  protected checkOnDemandClick(tile: PackageClassificationTile): void {
    const { click, options } = this.content().templateAction ?? {};
    if (click) this.dispatcher.navigate(click, { ...tile.options, ...(Array.isArray(options) ? {} : options) });
  }
}
