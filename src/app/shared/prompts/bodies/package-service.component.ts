import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { PackageCatalogue, type PackageReference } from '../../../core/master/package-catalogue';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { OwnOrderPipe } from '../../pipes/own-order';

/** A service of a package; by the package's own words, or its codes, where master data doesn't know it. */
@Component({
  selector: 'app-package-service',
  imports: [IonIcon, OwnOrderPipe, TranslatePipe],
  template: `
    <span class="v-icon-square">
      @if (picture(); as address) {
        <img alt="" [src]="address" />
      } @else {
        <ion-icon src="./assets/icon/dashboard/package.svg" aria-hidden="true" />
      }
    </span>
    <span class="v-grow">{{ name() | translate: 'LOCALE' : 'name' | ownOrder }}</span>
  `,
  styles: `
    img {
      width: 26px;
      height: 26px;
      object-fit: contain;
    }
    .v-grow {
      overflow-wrap: anywhere;
    }
  `,
  host: { class: 'v-row' },
})
export class PackageServiceComponent {
  readonly service = input.required<PackageReference>();

  private readonly catalogue = inject(PackageCatalogue);
  private readonly concept = computed(() =>
    this.catalogue.findConcept(this.catalogue.getAllDirectives(), this.service()),
  );

  protected readonly picture = computed(() => {
    const concept = this.concept();
    return concept && (concept._directiveRef?.['imageUrl'] as string | undefined);
  });
  protected readonly name = computed(() => {
    const concept = this.concept();
    const { directiveCode, conceptCode, name } = this.service();
    if (concept) return concept['name'];
    return name?.length ? name : [directiveCode, conceptCode].filter(Boolean).join(' - ');
  });
}
