import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import { environment } from '../environment';
import type { ApiResponse } from '../http/api-response.types';
import { withEmptyError } from '../http/empty-error';
import { withUserToken } from '../http/user-token-mark';

export interface SlotHold {
  pBlockId: string;
  blockedExpiryDateTime: string;
}

/** Keeps a slot free for the patient who is paying for it. */
@Injectable({ providedIn: 'root' })
export class SlotHoldsService {
  private readonly http = inject(HttpClient);

  /** A failure reaches the caller as it is. */
  setSlotasblock(hold: object): Observable<SlotHold> {
    return this.http
      .post<ApiResponse<SlotHold>>(`${environment.API_URL}/payments/setSlotAsBlock`, hold, withUserToken())
      .pipe(map((reply) => reply.data));
  }

  unblockSlotAvailablity(facilityId: string, blockId: string): Observable<ApiResponse> {
    const body = { facilityId, blockId };
    return this.http
      .post<ApiResponse>(`${environment.API_URL}/payments/unBlockSlot`, body, withUserToken())
      .pipe(withEmptyError());
  }

  /** Releases a hold; whether that worked is nobody's concern, since holds run out. */
  unblockID(facilityId: string, blockId: string): void {
    this.unblockSlotAvailablity(facilityId, blockId).subscribe({ error: () => undefined });
  }
}
