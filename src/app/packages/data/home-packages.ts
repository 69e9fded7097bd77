import { Injectable, inject } from '@angular/core';

import { LanguageService } from '../../core/language/language.service';
import type { Directive, MasterCode } from '../../core/master/master.types';
import { PackageCatalogue } from '../../core/master/package-catalogue';
import { ProviderSettings } from '../../core/settings/provider-settings';
import type { HealthPackage } from './packages.types';

/** The form in which the configuration's filters know a package. */
export interface HomePackageEntry {
  package: Directive;
  concept: HealthPackage;
}

/** The packages of one speciality. */
export interface PackageClassificationTile {
  image?: string;
  /** Label key. */
  label: string;
  count: number;
  options: { classification: 'PROMO' | 'WELLNESS'; speciality: string };
}

/** The tiles, under the names that the configuration uses. */
export interface OnDemandAttributes {
  wellNessPackageClassification: PackageClassificationTile[];
  promoPackageClassification: PackageClassificationTile[];
}

/** The health packages on the home page. */
@Injectable({ providedIn: 'root' })
export class HomePackages {
  private readonly catalogue = inject(PackageCatalogue);
  private readonly settings = inject(ProviderSettings);
  private readonly language = inject(LanguageService);

  /** In the order in which they are shown. */
  list(): HomePackageEntry[] {
    return this.inOrder().map((concept) => ({ package: concept._directiveRef ?? { code: '' }, concept }));
  }

  tiles(): OnDemandAttributes {
    const packages = this.inOrder();
    const codes = this.settings.getPackageClassification();
    const isOffer = ({ packageDtls }: HealthPackage) => packageDtls?.packageClassification === 'PROMO';
    const offers = packages.filter(isOffer);
    const others = packages.filter((entry) => !isOffer(entry));
    return {
      wellNessPackageClassification: classify(codes, others, 'WELLNESS', 'wellnessCardImage'),
      promoPackageClassification: classify(codes, offers, 'PROMO', 'promoPackageImage'),
    };
  }

  inOrder(): HealthPackage[] {
    const language = this.language.getCurrentLanguage();
    const nameOf = ({ name }: HealthPackage) => name?.find(({ locale }) => locale === language)?.name ?? '';
    return (this.catalogue.getAllPackageConcepts() as HealthPackage[])
      .map((entry) => ({ entry, priority: entry._displayPriority ?? 0, name: nameOf(entry) }))
      .sort((a, b) => a.priority - b.priority || (a.name < b.name ? -1 : Number(a.name > b.name)))
      .map(({ entry }) => entry);
  }
}

/** One tile for each speciality that has packages. */
function classify(
  codes: MasterCode[],
  packages: HealthPackage[],
  classification: 'PROMO' | 'WELLNESS',
  picture: string,
): PackageClassificationTile[] {
  return codes
    .map(({ code, [picture]: image }) => ({
      image: image as string | undefined,
      label: `${classification}#SEPCIALITY#${code}`,
      count: packages.filter(({ packageDtls }) => packageDtls?.packageSpeciality === code).length,
      options: { classification, speciality: code },
    }))
    .filter(({ count }) => count);
}
