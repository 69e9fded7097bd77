import { Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { locationOutline } from 'ionicons/icons';

import type { PreferredLocation } from '../data/discovery.types';
import { Address } from '../../core/device/address';
import { Position } from '../../core/device/position';
import type { PlacePrediction } from '../../core/platform/maps.types';
import { ShellPort } from '../../core/platform/shell';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { SearchFieldComponent } from '../../shared/inputs/search-field.component';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import { PlaceFinder } from './place-finder';
import { FoundCountComponent } from '../../shared/inputs/found-count.component';

const QUIET_MS = 700;

/** Another place to search around: the device's own, or one found by name. Closes with it, or with nothing. */
@Component({
  selector: 'app-choose-location-modal',
  imports: [
    EmptyStateComponent,
    FoundCountComponent,
    IonIcon,
    LoadStateComponent,
    SearchFieldComponent,
    SheetHeaderComponent,
    TranslatePipe,
  ],
  providers: [PlaceFinder],
  template: `
    <div class="top">
      <app-sheet-header [heading]="heading" (closed)="close()" />
      <app-search-field
        [placeholder]="'SELECT_LOC#SEARCH#PLACEHOLDER#SEARCH_LOCATION' | translate"
        [delay]="quietTime"
        (searched)="searchPlaces($event)"
      />
      <button type="button" class="v-row" (click)="chooseCurrentLocation()">
        <span class="v-icon-square"><ion-icon src="./assets/icon/locate_me.svg" aria-hidden="true" /></span>
        <span class="v-grow v-strong">{{ 'SELECT_LOC#MODAL#LABEL#SELECT_CUR_LOC' | translate }}</span>
      </button>
    </div>
    <div class="found">
      <app-found-count [text]="search" [count]="places.value()?.length" />
      @if (search) {
        <p class="match v-small v-quiet">
          {{ 'SELECT_LOC#SEARCH#PLACEHOLDER#SEARCH_MATCH' | translate }} <bdi>{{ search }}</bdi>
        </p>
      }
      @if (hasAsked) {
        <app-load-state compact [of]="places">
          <ul class="v-sheet-list">
            @for (place of places.value(); track place.place_id) {
              <li>
                <button type="button" class="v-row" (click)="choosePlace(place)">
                  <ion-icon [icon]="placeIcon" aria-hidden="true" />
                  <span class="v-grow"
                    ><bdi>{{ place.structured_formatting.main_text }}</bdi></span
                  >
                </button>
              </li>
            }
          </ul>
          <app-empty-state empty compact text="SELECT_LOC#SEARCH#PLACEHOLDER#NO_MATCH" [icon]="placeIcon" />
        </app-load-state>
      } @else {
        <app-empty-state compact text="SELECT_LOC#SEARCH#PLACEHOLDER#NO_SEARCH" [icon]="placeIcon" />
      }
    </div>
  `,
  styles: `
    .top {
      position: sticky;
      top: calc(-1 * var(--v-space-6));
      z-index: 1;
      margin-top: calc(-1 * var(--v-space-6));
      padding-top: var(--v-space-6);
      background: var(--ion-background-color);
    }
    app-search-field {
      margin-block: var(--v-space-2);
    }
    /* The field stays where it is while lists come and go. */
    .found {
      min-height: 45vh;
    }
    .match {
      margin-block: var(--v-space-2);
      overflow-wrap: anywhere;
    }
    li + li {
      border-top: 1px solid var(--ion-border-color);
    }
    li .v-row {
      min-height: 56px;
      overflow-wrap: anywhere;
    }
    li ion-icon {
      flex: none;
      color: var(--v-text-2);
      font-size: 22px;
    }
  `,
})
export class ChooseLocationModalComponent {
  static readonly dialogLabel = 'SELECT_LOC#MODAL#TITLE#SELECT_LOC';

  private readonly sheet = inject(IonModalToken);
  private readonly address = inject(Address);
  private readonly finder = inject(PlaceFinder);
  private readonly position = inject(Position);
  private readonly shell = inject(ShellPort);

  protected readonly heading = ChooseLocationModalComponent.dialogLabel;
  protected readonly quietTime = QUIET_MS;
  protected readonly placeIcon = locationOutline;

  protected search = '';
  protected hasAsked = false;
  protected readonly places = new Load(() => this.address.componentSearch(this.search));
  /** The choice that counts: an earlier one may still be on its way. */
  private latest?: PreferredLocation;

  /** An empty field keeps the places that were found. */
  protected searchPlaces(text: string): void {
    this.search = text.trim();
    if (this.search) this.places.refresh();
    this.hasAsked = !!this.search || this.places.state() === 'content';
  }

  protected chooseCurrentLocation(): Promise<void> {
    // A phone tells by itself that it has no position.
    return this.choose((location) => this.finder.findHereWithLoader(location), this.shell.isShell());
  }

  protected choosePlace({ place_id }: PlacePrediction): Promise<void> {
    return this.choose((location) => this.finder.findPlaceWithLoader(location, place_id));
  }

  protected close(location?: PreferredLocation): void {
    void this.sheet.dismiss(location);
  }

  /** Without a place the sheet stays, so that the patient can try another way. */
  private async choose(find: (location: PreferredLocation) => Promise<boolean>, isTold = false): Promise<void> {
    const location: PreferredLocation = { lat: 0, lng: 0, address: '', state: 'I' };
    this.latest = location;
    const isFound = await find(location);
    if (this.latest !== location) return;
    if (isFound) this.close(location);
    else if (!isTold) this.position.showError();
  }
}
