import { PACKAGE_MODE_OPTIONS } from '../../core/constants/options';
import type { PackageServiceGroup } from '../data/package-service-groups';
import type { HealthPackage, PackageSubscription, SubscriptionLine } from '../data/packages.types';

export type PackageStatus = 'A' | 'C' | 'X';

/** A subscription with what the page notes on it. */
export interface MyPackage extends PackageSubscription {
  /** Absent, like the status, when the catalogue no longer has the package. */
  packageInfo?: HealthPackage;
  packageStatusFromTab?: PackageStatus;
  serviceIncluded?: SubscriptionLine[];
  groupedServices?: PackageServiceGroup[];
  /** Opened to book its next service. */
  fromAwaitingList?: boolean;
}

/** Label key of the app's own modes; any other text as it comes. */
export function modeText({ modeOfService }: PackageSubscription): string | undefined {
  // The catalogue's code for a visit at home.
  const mode = modeOfService === 'HC' ? 'HOMECARE' : modeOfService;
  return PACKAGE_MODE_OPTIONS.find(({ value }) => value === mode)?.name ?? mode;
}
