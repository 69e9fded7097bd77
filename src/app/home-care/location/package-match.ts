import type { HealthPackage, PackageNavigationState } from '../../packages/data/packages.types';
import type { HomeCareServiceGroup } from '../data/home-care.types';

/** With which package the page was opened, if any. */
export interface PackageContext {
  selectedPackage?: HealthPackage;
  /** Only for a package whose visit is booked on its own page. */
  navigationState?: PackageNavigationState;
}

/** The care service by which the package's group is known. */
export function packageServiceCode({ selectedPackage, navigationState }: PackageContext): string | undefined {
  if (navigationState) return navigationState.selectedPackage?._directiveRef?.code;
  return selectedPackage?.homecareInfo?.directiveCode;
}

/** The package's group among those offered at a place, with what its booking page needs. */
export function matchPackage(
  groups: HomeCareServiceGroup[],
  context: PackageContext,
): HomeCareServiceGroup | undefined {
  const code = packageServiceCode(context);
  const group = code ? groups.find(({ directiveCode }) => directiveCode === code) : undefined;
  const state = context.navigationState;
  if (!group || !state) return group;

  const { services = [] } = group;
  const { selectedPackage, bookingForConcepts: [concept] = [] } = state;
  const included = selectedPackage?.packageDtls?.servicesApplicable ?? [];
  const booking = services.find(
    (service) => service.code === concept?.code && service.directiveCode === concept?._directiveRef?.code,
  );
  const facilityForBooking =
    booking?.homeCareDirectiveCode && booking.homeCareDirectiveCode !== concept?.['directiveCode']
      ? groups.find(({ directiveCode }) => directiveCode === booking.homeCareDirectiveCode)
      : undefined;
  return {
    ...group,
    packageServices: services.filter(
      (service) => service.directiveCode === code && service.code === selectedPackage?.code,
    ),
    includedServices: services.filter((service) =>
      included.some((line) => line.directiveCode === service.directiveCode && line.conceptCode === service.code),
    ),
    ...(facilityForBooking && { facilityForBooking }),
  };
}
