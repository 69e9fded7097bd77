import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { type Observable, firstValueFrom, map } from 'rxjs';

import { Address, type AddressRecord } from '../../core/device/address';
import { Position } from '../../core/device/position';
import type { PlacePrediction } from '../../core/platform/maps.types';
import { ShellPort } from '../../core/platform/shell';
import { Load } from '../../shared/widgets/load-state/load';
import { HomeCareService } from '../data/home-care.service';
import type { GeoPoint, HomeCareLocation, PreviousAddress, SavedAddress } from '../data/home-care.types';
import { type PackageContext, matchPackage, packageServiceCode } from './package-match';

/** After this time the place that is shown can be confirmed, though a late answer still counts. */
const LIMIT_MS = 15_000;

/** The place that is shown on the map, and what is offered there. Each page has its own. */
@Injectable()
export class CurrentPlace {
  private readonly address = inject(Address);
  private readonly position = inject(Position);
  private readonly shell = inject(ShellPort);
  private readonly homeCare = inject(HomeCareService);

  /** The package that the page is about. Set once, before any place. */
  context: PackageContext = {};

  private readonly place = signal<HomeCareLocation | undefined>(undefined);
  readonly value = this.place.asReadonly();
  readonly groups = new Load(() => this.checkCoverage());
  /** An address is on its way. */
  readonly isFinding = signal(false);
  /** The search that counts: an earlier one may still be on its way. */
  private latest?: object;

  /** The group that serves the package, among those offered at the place. */
  readonly packageGroup = computed(() => matchPackage(this.groups.value() ?? [], this.context));
  readonly isUnserved = computed(() => {
    const state = this.groups.state();
    return state === 'empty' || (state === 'content' && !!packageServiceCode(this.context) && !this.packageGroup());
  });
  /**
   * The place can be confirmed: its address and services are known. A saved address that hasn't been moved needs no
   * services to be kept.
   */
  readonly isReady = computed(() => {
    const place = this.place();
    if (!place?.address || this.isFinding()) return false;
    return place.state === 'I' || (this.groups.state() === 'content' && !this.isUnserved());
  });

  constructor() {
    inject(DestroyRef).onDestroy(() => this.stop());
  }

  /** Like `findPlace` and `findDropped`, answers whether the place was found; if not, the patient has been told. */
  findHere(): Promise<boolean> {
    // A phone tells by itself that it has no position.
    return this.find(this.address.getCurrentAddress('LONG'), '', this.shell.isShell());
  }

  findPlace({ place_id }: PlacePrediction): Promise<boolean> {
    return this.find(this.address.getPreferredAddress(place_id));
  }

  /** Takes the point where the pin was dropped. The door stays the same until another place is chosen. */
  findDropped({ lat, lng }: GeoPoint): Promise<boolean> {
    const found = this.address
      .getAddress(lat, lng, null, 'LONG')
      .pipe(map((answer) => answer && { ...answer, lat, lng }));
    return this.find(found, this.place()?.region);
  }

  /** Like `chooseSaved`, answers whether the address has a point on the map; if not, the place has to be found first. */
  choose({ address, lat, lng, long }: PreviousAddress): boolean {
    return this.chooseSaved({ address, geoCoordinates: { lat: Number(lat), lng: Number(lng ?? long) } });
  }

  /** `isOpened`: the address was opened to be changed, and nobody has asked yet what is offered there. */
  chooseSaved({ address = '', doorNo = '', geoCoordinates: point }: SavedAddress, isOpened = false): boolean {
    if (!point?.lat || !point.lng) return false;
    const place = { lat: Number(point.lat), lng: Number(point.lng), address, region: doorNo };
    if (isOpened) this.place.set({ ...place, doorNo, state: 'I' });
    else this.take(place);
    return true;
  }

  /** Adds the door or building to the place, which stays the same. */
  nameDoor(doorNo: string): void {
    this.place.update((place) => place && { ...place, region: doorNo, doorNo });
  }

  clear(): void {
    this.stop();
    this.forget();
  }

  /** A search that is under way goes on. */
  forget(): void {
    this.place.set(undefined);
    this.groups.clear();
  }

  /** Ends a search that is under way: its answer no longer counts. */
  stop(): void {
    this.latest = undefined;
    this.isFinding.set(false);
  }

  private async find(request: Observable<AddressRecord | null>, region = '', isTold = false): Promise<boolean> {
    const latest = (this.latest = {});
    this.isFinding.set(true);
    const limit = setTimeout(() => this.latest === latest && this.keepShown(), LIMIT_MS);
    const found = await firstValueFrom(request).catch(() => null);
    clearTimeout(limit);
    if (this.latest !== latest) return false;
    if (found?.address) {
      this.take({ lat: found.lat, lng: found.lng, address: found.address, region });
      return true;
    }
    this.stop();
    this.keepShown();
    if (!isTold) this.position.showError();
    return false;
  }

  /** A dropped pin goes back to its last point. */
  private keepShown(): void {
    this.isFinding.set(false);
    this.place.update((place) => place && { ...place });
  }

  private take(place: HomeCareLocation): void {
    this.stop();
    this.place.set({ ...place, doorNo: place.region, state: 'C' });
    this.groups.load();
  }

  private checkCoverage() {
    const { navigationState } = this.context;
    const workflow = navigationState ? 'PACKAGE' : 'HOMECARE';
    return this.homeCare.validateHCLocation(this.place()!, workflow, navigationState?.selectedPackage);
  }
}
