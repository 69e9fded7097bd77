import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { Facilities } from '../core/master/facilities';
import type { Directive } from '../core/master/master.types';
import { TranslatePipe } from '../core/translate/translate.pipe';
import { Toasts } from '../core/ui/toasts';
import { expandOffers, isOpenOffer } from './data/offers';
import type { HealthPackage } from './data/packages.types';

/** What the page of a package's details is opened with. */
export interface OpenedPackage {
  selectedPackage: HealthPackage;
  /** The package's own, when absent. */
  selectedDirective?: Directive;
}

/** Opens a package's details, from home or from the list. */
@Injectable({ providedIn: 'root' })
export class OpenPackage {
  private readonly facilities = inject(Facilities);
  private readonly navigation = inject(NavController);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);

  /** The first offer decides whether it is still open. Without offers nothing happens. */
  open(chosen: HealthPackage, selectedDirective?: Directive): void {
    const offers = expandOffers(chosen.facilities, this.facilities.getFacilityList());
    if (!offers.length) return;
    if (!isOpenOffer(offers[0])) {
      return void this.toasts.presentToast(this.translate.transform('PACKAGE#ERR#EXPIRED#PACK'));
    }
    // A copy: the pages to come write into it, and the catalogue stays as it is.
    const info: OpenedPackage = { selectedPackage: structuredClone(chosen), selectedDirective };
    void this.navigation.navigateForward('/health-package/health-package-dtl', { info });
  }
}
