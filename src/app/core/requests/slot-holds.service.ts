import { Injectable, inject } from '@angular/core';
import { map } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../http/api-response.types';
import { withEmptyError } from '../http/empty-error';
import { PlatformApi } from '../http/platform-api';

export interface SlotHold {
  pBlockId: string;
  blockedExpiryDateTime: string;
}

/** Keeps a slot free for the patient who is paying for it. */
@Injectable({ providedIn: 'root' })
export class SlotHoldsService {
  private readonly api = inject(PlatformApi);

  /** A failure reaches the caller as it is. */
  setSlotasblock(hold: object): Observable<SlotHold> {
    return this.api.post<SlotHold>('/payments/setSlotAsBlock', hold).pipe(map((reply) => reply.data));
  }

  unblockSlotAvailablity(facilityId: string, blockId: string): Observable<ApiResponse> {
    return this.api.post('/payments/unBlockSlot', { facilityId, blockId }).pipe(withEmptyError());
  }

  /** Releases a hold; whether that worked is nobody's concern, since holds run out. */
  unblockID(facilityId: string, blockId: string): void {
    this.unblockSlotAvailablity(facilityId, blockId).subscribe({ error: () => undefined });
  }
}
