import type { PackageCatalogue } from '../../core/master/package-catalogue';
import { getGroupedConcepts } from '../data/grouped-concepts';
import { expandOffers } from '../data/offers';
import type { HealthPackage, PackageFacilityOffer, PackageNavigationState } from '../data/packages.types';

/** What a new package's first appointment is for, and where it can be. */
export interface BookedConcepts extends Pick<PackageNavigationState, 'packageDefination'> {
  bookingForConcepts: HealthPackage[];
  bookingApplicableFacilities: PackageFacilityOffer[];
}

/** The first service with those that are booked together with it, else the package itself. All are copies. */
export function conceptsToBook(
  chosen: HealthPackage,
  catalogue: Pick<PackageCatalogue, 'findDirective' | 'getAllDirectives'>,
  facilities: readonly { facilityId: string }[],
): BookedConcepts {
  const own = expandOffers(chosen.facilities, facilities);
  const services = chosen.packageDtls?.servicesApplicable ?? [];
  if (!services.length) return structuredClone({ bookingForConcepts: [chosen], bookingApplicableFacilities: own });
  const { concept, applicableFacilities } = getGroupedConcepts(catalogue, services[0], services);
  const offered = new Set(own.map(({ facilityId }) => facilityId));
  return structuredClone({
    bookingForConcepts: concept,
    bookingApplicableFacilities: expandOffers(applicableFacilities, facilities).filter(({ facilityId }) =>
      offered.has(facilityId),
    ),
    packageDefination: 'PACKAGEWITHSERVICEAPPT',
  });
}
