import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { OpenPackage } from './open-package';
import { PromptsOnUse } from '../shared/prompts/prompts-on-use';
import { HomePackages } from './data/home-packages';

/** The ways to the health packages, from home and from whatever names one of them. */
@Injectable({ providedIn: 'root' })
export class OpenHomePackage {
  private readonly packages = inject(HomePackages);
  private readonly opener = inject(OpenPackage);
  private readonly prompts = inject(PromptsOnUse);
  private readonly navigation = inject(NavController);

  /** `options` name the classification and the speciality that a tile stands for. */
  openList(options?: object): void {
    const info = { allPackages: this.packages.inOrder(), options };
    void this.navigation.navigateForward('/health-package', { info });
  }

  /** By its code, for a link or a notification; without one the list. */
  openHealthPackage({ packageCode }: { packageCode?: string } = {}): void {
    if (!packageCode) return this.openList();
    const found = this.packages.inOrder().find(({ code }) => code === packageCode);
    if (found) this.opener.open(found);
    else void this.prompts.open({ type: 'NOPACKAGEFOUND' });
  }
}
