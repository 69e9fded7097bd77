import { Component, effect, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';

import type { PlacesMap } from '../../core/platform/maps';
import type { MapPoint } from '../../core/platform/maps.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { DrawnMap } from '../../shared/widgets/drawn-map';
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
})
export class ClinicMapComponent extends DrawnMap<PlacesMap> {
  private readonly translate = inject(TranslatePipe);

  readonly around = input.required<DevicePoint>();
  readonly clinics = input.required<ListedExpressClinic[]>();
  /** Those that the map shows at first; the others may lie outside. */
  readonly near = input.required<ListedExpressClinic[]>();
  readonly selected = input<ListedExpressClinic>();
  readonly moved = output<MapPoint>();
  readonly chosen = output<ListedExpressClinic>();

  constructor() {
    super();
    effect(() => this.showClinics());
    effect(() => this.drawn()?.choose(this.clinics().indexOf(this.selected()!)));
  }

  protected drawOn(element: HTMLElement): Promise<PlacesMap> {
    const look = { title: this.translate.transform('EXPRESS#MAP#HERE'), icon: PIN, chosenIcon: CHOSEN_PIN };
    return this.maps.drawPlaces(element, pointOf(this.around()) ?? NOWHERE, look, {
      tapped: this.heard((point) => this.moved.emit(point)),
      chosen: this.heard((index) => this.chosen.emit(this.clinics()[index])),
    });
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
