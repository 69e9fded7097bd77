import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import type { ApiResponse } from '../http/api-response.types';
import { PlatformApi } from '../http/platform-api';
import { expects } from '../http/expects';

export interface SlotHold {
  pBlockId: string;
  blockedExpiryDateTime: string;
}

/** Keeps a slot free for the patient who is paying for it. */
@Injectable({ providedIn: 'root' })
export class SlotHoldsService {
  private readonly api = inject(PlatformApi);

  setSlotasblock(hold: object): Observable<SlotHold> {
    return this.api.ask('/payments/setSlotAsBlock', hold, expects.record<SlotHold>('pBlockId'));
  }

  /** In the background: no loader, no message. */
  unblockSlotAvailablity(facilityId: string, blockId: string): Observable<ApiResponse> {
    return this.api.ask('/payments/unBlockSlot', { facilityId, blockId }, expects.whole(expects.success()));
  }

  /** Releases a hold; whether that worked is nobody's concern, since holds run out. */
  unblockID(facilityId: string, blockId: string): void {
    this.unblockSlotAvailablity(facilityId, blockId).subscribe({ error: () => undefined });
  }
}
