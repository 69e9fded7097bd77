import { DestroyRef, Injectable, inject } from '@angular/core';
import { type Observable, firstValueFrom, fromEvent } from 'rxjs';

import type { PreferredLocation } from '../data/discovery.types';
import { Address, type AddressRecord } from '../../core/device/address';
import { OverlaysPort } from '../../core/platform/overlays';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** After this time the page can be used again and another place be chosen, though a late answer still counts. */
const LIMIT_MS = 15_000;

/**
 * Finds the places around which doctors are searched. Each way answers whether it has filled the record in. Every page
 * and sheet has its own, whose loader goes with it.
 */
@Injectable()
export class PlaceFinder {
  private readonly address = inject(Address);
  private readonly overlays = inject(OverlaysPort);
  private readonly translate = inject(TranslatePipe);
  private readonly destroyed = inject(DestroyRef);

  /** Where the device is. */
  findHere(location: PreferredLocation): Promise<boolean> {
    return this.fill(location, this.address.getCurrentAddress('SHORT'));
  }

  /** The same, while a loader lies over the page. */
  findHereWithLoader(location: PreferredLocation): Promise<boolean> {
    return this.withLoader(this.findHere(location));
  }

  /** A place that the place search has listed. */
  findPlaceWithLoader(location: PreferredLocation, placeId: string): Promise<boolean> {
    return this.withLoader(this.fill(location, this.address.getPreferredAddress(placeId)));
  }

  private async fill(location: PreferredLocation, request: Observable<AddressRecord>): Promise<boolean> {
    location.state = 'L';
    const limit = setTimeout(() => (location.state = 'E'), LIMIT_MS);
    const found = await firstValueFrom(request).catch(() => undefined);
    clearTimeout(limit);
    const { lat, lng, address } = found ?? location;
    Object.assign(location, { lat, lng, address, state: found ? 'C' : 'E' });
    return !!found;
  }

  /** An answer that comes before the loader is ready leaves none behind. */
  private withLoader(found: Promise<boolean>): Promise<boolean> {
    let isWaiting = true;
    const loader = this.overlays
      .loading({
        spinner: 'lines',
        message: this.translate.transform('FETCHING#LOCATION#LOADING'),
        duration: LIMIT_MS,
      })
      .then(async (overlay) => {
        if (isWaiting) await overlay.present();
        else overlay.remove();
        return overlay;
      });
    const stopWaiting = () => {
      isWaiting = false;
      void loader.then((overlay) => overlay.isConnected && overlay.dismiss()).catch(() => undefined);
    };
    this.destroyed.onDestroy(stopWaiting);
    // An iPhone may ask for the position only now, and couldn't be answered beneath the loader.
    const asked = fromEvent(document, 'ionModalWillPresent').subscribe(stopWaiting);
    return found.finally(() => {
      asked.unsubscribe();
      stopWaiting();
    });
  }
}
