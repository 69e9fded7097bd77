import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PermissionService } from '../core/permissions/permission.service';
import { MasterTranslatePipe } from '../core/translate/master-translate.pipe';
import { TranslatePipe } from '../core/translate/translate.pipe';
import type { HealthPackage } from './data/packages.types';

const MODES = [
  { mode: 'CLINIC', icon: './assets/icon/clinicpackage.svg', text: 'HEALTH_PKG#LABEL#AVAILATCLINIC' },
  { mode: 'HOMECARE', icon: './assets/icon/homepackage.svg', text: 'HEALTH_PKG#LABEL#AVAILATHOME' },
];

/** Where a package is given. */
@Component({
  selector: 'app-package-modes',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (!hideHHCNav) {
      @for (entry of modes; track entry.mode) {
        @if (offered().includes(entry.mode)) {
          <span class="v-badge"><ion-icon [src]="entry.icon" aria-hidden="true" />{{ entry.text | translate }}</span>
        }
      }
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--v-space-2);
    }
    :host:empty {
      display: none;
    }
  `,
})
export class PackageModesComponent {
  readonly package = input.required<HealthPackage>();

  private readonly names = inject(MasterTranslatePipe);
  protected readonly offered = computed(() => this.names.checkModeOfService(this.package()));
  protected readonly modes = MODES;
  protected readonly hideHHCNav = !!inject(PermissionService).canViewOption('HIDEHHCNAVFROMPACKGE');
}
