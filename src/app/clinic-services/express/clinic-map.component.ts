import {
  Component,
  DestroyRef,
  type ElementRef,
  NgZone,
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

import { MapsPort, type PlacesMap } from '../../core/platform/maps';
import type { MapPoint } from '../../core/platform/maps.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import type { ListedExpressClinic } from './clinic-order';
import type { DevicePoint } from './express.types';

const PIN = './assets/icon/express/pin_map.svg';
const CHOSEN_PIN = './assets/icon/express/pin_map_chosen.svg';
/** Where the map looks until the first clinics are shown. */
const NOWHERE: MapPoint = { lat: 0, lng: 0 };

/** A pin for each clinic, and one for the point around which they lie. The chosen clinic is named by its card: a text on the map would cover the others. */
@Component({
  selector: 'app-clinic-map',
  imports: [EmptyStateComponent, IonButton, TranslatePipe],
  template: `
    <div #map class="map" [hidden]="isMissing()"></div>
    @if (isMissing()) {
      <app-empty-state compact text="HOMECARE_LOC#MAP#FAILED" [icon]="mapIcon">
        <ion-button class="v-soft" size="small" (click)="draw()">{{ 'msg_try_again' | translate }}</ion-button>
      </app-empty-state>
    }
  `,
  styles: `
    :host {
      display: block;
      background: var(--ion-background-color);
    }
    .map {
      position: relative;
      height: 100%;
      overflow: hidden;
      border-radius: var(--v-radius-l);
      background: var(--v-neutral-bg);
    }
  `,
  host: {
    '[class.missing]': 'isMissing()',
    // A finger on the map neither swipes the page away nor scrolls it.
    '(touchstart)': '$event.stopPropagation()',
    '(mousedown)': '$event.stopPropagation()',
  },
})
export class ClinicMapComponent {
  private readonly maps = inject(MapsPort);
  private readonly translate = inject(TranslatePipe);
  private readonly destroyed = inject(DestroyRef);
  private readonly zone = inject(NgZone);

  readonly around = input.required<DevicePoint>();
  readonly clinics = input.required<ListedExpressClinic[]>();
  /** Those that the map shows at first; the others may lie outside. */
  readonly near = input.required<ListedExpressClinic[]>();
  readonly selected = input<ListedExpressClinic>();
  readonly moved = output<MapPoint>();
  readonly chosen = output<ListedExpressClinic>();

  private readonly element = viewChild.required<ElementRef<HTMLElement>>('map');
  private readonly drawn = signal<PlacesMap | undefined>(undefined);
  protected readonly isMissing = signal(false);
  protected readonly mapIcon = mapOutline;

  constructor() {
    afterNextRender(() => this.draw());
    effect(() => this.showClinics());
    effect(() => this.drawn()?.choose(this.clinics().indexOf(this.selected()!)));
    this.destroyed.onDestroy(() => this.drawn()?.end());
  }

  protected async draw(): Promise<void> {
    this.isMissing.set(false);
    const look = { title: this.translate.transform('EXPRESS#MAP#HERE'), icon: PIN, chosenIcon: CHOSEN_PIN };
    // The library's events come from outside.
    const hear = {
      tapped: (point: MapPoint) => this.zone.run(() => this.moved.emit(point)),
      chosen: (index: number) => this.zone.run(() => this.chosen.emit(this.clinics()[index])),
    };
    const start = pointOf(this.around()) ?? NOWHERE;
    const map = await this.maps.drawPlaces(this.element().nativeElement, start, look, hear).catch(() => undefined);
    if (this.destroyed.destroyed) return map?.end();
    this.isMissing.set(!map);
    this.drawn.set(map);
  }

  private showClinics(): void {
    const map = this.drawn();
    if (!map) return;
    const here = pointOf(this.around());
    if (here) map.show(here);
    map.mark(this.clinics().map(placeOf));
    map.fit([here, ...this.near().map(placeOf)].filter((point) => !!point));
  }
}

function pointOf({ lat, lng }: DevicePoint): MapPoint | undefined {
  return lat === undefined || lng === undefined ? undefined : { lat, lng };
}

function placeOf({ latitude, longitude, desc = '' }: ListedExpressClinic) {
  if (latitude === undefined || longitude === undefined) return undefined;
  return { lat: latitude, lng: longitude, title: desc };
}
