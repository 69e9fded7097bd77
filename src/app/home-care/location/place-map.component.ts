import {
  Component,
  DestroyRef,
  NgZone,
  type ElementRef,
  afterNextRender,
  effect,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { mapOutline } from 'ionicons/icons';

import { MapsPort, type PinnedMap } from '../../core/platform/maps';
import { TranslatePipe } from '../../core/translate/translate.pipe';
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
  // A finger on the map neither swipes the page away nor scrolls it.
  host: { '(touchstart)': '$event.stopPropagation()', '(mousedown)': '$event.stopPropagation()' },
})
export class PlaceMapComponent {
  private readonly maps = inject(MapsPort);
  private readonly translate = inject(TranslatePipe);
  private readonly destroyed = inject(DestroyRef);
  private readonly zone = inject(NgZone);

  readonly point = input.required<GeoPoint>();
  readonly dropped = output<GeoPoint>();

  private readonly element = viewChild.required<ElementRef<HTMLElement>>('map');
  private readonly pinned = signal<PinnedMap | undefined>(undefined);
  protected readonly isMissing = signal(false);
  protected readonly mapIcon = mapOutline;

  constructor() {
    afterNextRender(() => this.draw());
    effect(() => this.pinned()?.show(this.point()));
    this.destroyed.onDestroy(() => this.pinned()?.end());
  }

  protected async draw(): Promise<void> {
    this.isMissing.set(false);
    const title = this.translate.transform('HOMECARE_LOC#MAP#PIN');
    // The library's events come from outside.
    const hear = (point: GeoPoint) => this.zone.run(() => this.dropped.emit(point));
    const pinned = await this.maps.draw(this.element().nativeElement, this.point(), title, hear).catch(() => undefined);
    if (this.destroyed.destroyed) return pinned?.end();
    this.isMissing.set(!pinned);
    this.pinned.set(pinned);
  }
}
