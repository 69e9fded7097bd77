import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { MasterDataState } from '../core/master/master-data.state';

/** Opens the health packages by their groups; the only group opens at once. */
@Injectable({ providedIn: 'root' })
export class OpenDirectives {
  private readonly master = inject(MasterDataState);
  private readonly navigation = inject(NavController);

  open(): void {
    const healthPackages = this.master.getDirectiveByDirectiveGroup('HEALTHPACKAGES') ?? [];
    const [selectedPackage] = healthPackages;
    void (healthPackages.length === 1
      ? this.navigation.navigateForward('/health-package', { info: { selectedPackage } })
      : this.navigation.navigateForward('/health-package-directives', { info: { healthPackages } }));
  }
}
