import { Injectable, inject } from '@angular/core';
import { SamePage } from '../../core/navigation/same-page';
import { Sheets } from '../../core/ui/sheets';

/** Opens the person's own points and coupons, whose code is fetched on use. */
@Injectable({ providedIn: 'root' })
export class OwnCoupons {
  private readonly sheets = inject(Sheets);
  private readonly samePage = inject(SamePage);
  private opened?: Promise<unknown>;

  /** Once, however often it is tapped while the code is on its way. */
  open(): Promise<unknown> {
    return (this.opened ??= this.fetch().finally(() => (this.opened = undefined)));
  }

  private async fetch(): Promise<void> {
    const isHere = this.samePage.fromNow();
    const { openCouponModal } = await import('./coupon.modal');
    if (isHere()) await openCouponModal(this.sheets, { type: 'VIEWONLY' });
  }
}
