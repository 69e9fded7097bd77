import { Component, effect, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import type { PinnedMap } from '../../core/platform/maps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DrawnMap } from '../../shared/widgets/drawn-map';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import type { GeoPoint } from '../data/home-care.types';

/** A map with a pin on the place, which the patient can drag elsewhere. */
@Component({
  selector: 'app-place-map',
  imports: [EmptyStateComponent, IonButton, TranslatePipe],
  template: `
    <div #map class="map" [hidden]="isMissing()"></div>
    @if (isMissing()) {
      <app-empty-state text="HOMECARE_LOC#MAP#FAILED" [icon]="mapIcon">
        <ion-button class="v-soft" (click)="draw()">{{ 'msg_try_again' | translate }}</ion-button>
      </app-empty-state>
    }
    <ng-content />
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      overflow: hidden;
      border-radius: var(--v-radius-l);
      background: var(--v-neutral-bg);
    }
    .map {
      position: relative;
      height: clamp(220px, 40vh, 420px);
    }
  `,
})
export class PlaceMapComponent extends DrawnMap<PinnedMap> {
  private readonly translate = inject(TranslatePipe);

  readonly point = input.required<GeoPoint>();
  readonly dropped = output<GeoPoint>();

  constructor() {
    super();
    effect(() => this.drawn()?.show(this.point()));
  }

  protected drawOn(element: HTMLElement): Promise<PinnedMap> {
    const title = this.translate.transform('HOMECARE_LOC#MAP#PIN');
    const dropped = this.heard((point: GeoPoint) => this.dropped.emit(point));
    return this.maps.draw(element, this.point(), title, dropped);
  }
}
