import { Injectable, inject, signal } from '@angular/core';
import { type Observable, defer, map, of, tap } from 'rxjs';

import { LOCATION_HOME, LOCATION_OTHER } from '../../core/constants/codes';
import type { RequestFlags } from '../../core/http/api-response.types';
import { Attempts } from '../../core/http/attempts';
import { SessionStore } from '../../core/session/session.store';
import { HomeCareService } from '../data/home-care.service';
import type { HomeCareLocation, SavedAddress } from '../data/home-care.types';

/** Keeps the place among the patient's addresses, as a new one or as the one that he has opened. */
@Injectable()
export class PlaceSaving {
  private readonly homeCare = inject(HomeCareService);
  private readonly attempts = inject(Attempts);
  private readonly session = inject(SessionStore);

  readonly isOtherLocation = signal(false);
  readonly locationTitle = signal(LOCATION_HOME);
  private editAddress?: SavedAddress;
  /** The address as the server has it, in one text. */
  private kept = '';
  /** The same of those sent for this place that may have arrived. */
  private sent: string[] = [];

  edit(address: SavedAddress): void {
    this.editAddress = address;
    this.isOtherLocation.set(address.title !== LOCATION_HOME);
    this.locationTitle.set(address.title ?? '');
    this.kept = contentOf(address);
  }

  /** The next save corrects the address that was added last, if `all` holds it. */
  editAdded(all: SavedAddress[] = []): void {
    this.editAddress ??= all.find((one) => contentOf(one) === this.kept);
  }

  /** The next save adds a new address, which doesn't take the name of the one edited before. */
  endEdit(): void {
    if (this.editAddress) this.nameHome();
    this.editAddress = undefined;
    this.sent = [];
  }

  nameOther(): void {
    this.isOtherLocation.set(true);
    if (this.locationTitle() === LOCATION_HOME) this.locationTitle.set(LOCATION_OTHER);
  }

  nameHome(): void {
    this.isOtherLocation.set(false);
    this.locationTitle.set(LOCATION_HOME);
  }

  /** Sends nothing when the server has this very address already. */
  save({ lat, lng, address, region }: HomeCareLocation, flags: RequestFlags = {}): Observable<unknown> {
    const request: SavedAddress = {
      personId: this.session.getPersonId() ?? undefined,
      geoCoordinates: { lat, lng },
      title: this.isOtherLocation() ? this.locationTitle().trim() || LOCATION_OTHER : LOCATION_HOME,
      address,
      doorNo: region,
      effStatus: 'E',
      ...(this.editAddress && { keySeq: this.editAddress.keySeq }),
      ...flags,
    };
    const content = contentOf(request);
    if (content === this.kept) return of(null);
    return defer(() => {
      this.kept = content;
      return this.editAddress ? this.homeCare.updateDeleteAddresses(request) : this.add(request, content);
    }).pipe(tap({ error: () => (this.kept = '') }));
  }

  /** After a lost answer the next try looks first, and corrects the address that it finds. */
  private add(request: SavedAddress, content: string): Observable<unknown> {
    const { sent } = this;
    let added: SavedAddress | undefined;
    const step = defer(() => {
      if (added) return this.homeCare.updateDeleteAddresses({ ...request, keySeq: added.keySeq });
      sent.push(content);
      return this.homeCare.addAddresses(request);
    });
    const look = () =>
      this.homeCare.getAddresses().pipe(
        map((all) => {
          added = all.find((one) => [content, ...sent].includes(contentOf(one)));
          return added && contentOf(added) === content ? added : undefined;
        }),
      );
    const subjects = [content, ...sent].map((one) => `address ${one}`);
    return this.attempts.once<unknown>(subjects, step, look).pipe(tap(() => sent.splice(0)));
  }
}

function contentOf({ title, address, doorNo = '', geoCoordinates: point }: SavedAddress): string {
  return JSON.stringify([title, address, doorNo, Number(point?.lat), Number(point?.lng)]);
}
