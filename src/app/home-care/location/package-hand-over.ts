import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';

import { WaitedStep } from '../../core/http/steps';
import { PackageNavigationService } from '../../packages/data/package-navigation.service';
import type {
  HealthPackage,
  PackageFacilityOffer,
  PackageHomeCareHandOver,
  PackageNavigationState,
} from '../../packages/data/packages.types';
import { HomeCareResolver } from '../data/home-care-flow.store';
import { HomeCareService } from '../data/home-care.service';
import type { HomeCareLocation, HomeCareServiceGroup } from '../data/home-care.types';
import { ServiceChoice } from '../groups/service-choice';

/** Takes a package on, once the place of its visit is known. The page provides it, with the choice of the patient. */
@Injectable()
export class PackageHandOver {
  private readonly flow = inject(HomeCareResolver);
  private readonly homeCare = inject(HomeCareService);
  private readonly choice = inject(ServiceChoice);
  private readonly consultations = inject(PackageNavigationService);
  private readonly navigation = inject(NavController);
  private readonly step = inject(WaitedStep);

  /** Orders the package as a home visit of its own. `unavailable` is called when the catalogue lacks the package. */
  async order(group: HomeCareServiceGroup, healthPackage: HealthPackage, unavailable: () => void): Promise<void> {
    this.flow.updateFlowResources('serviceLocation', `${this.flow.getFlowResources()?.selectedLocation?.address} `);
    await this.choice.choose(group, {
      looksForBookings: true,
      order: () => this.openSlots(group, healthPackage, unavailable),
    });
  }

  /** Goes on to the package's own booking page, or first to a doctor. */
  openBooking(
    place: HomeCareLocation,
    group: HomeCareServiceGroup,
    received: PackageNavigationState,
    careService: PackageHomeCareHandOver['careService'],
  ): void {
    const booking = group.facilityForBooking ?? group;
    const state = Object.assign(received, {
      address: place,
      selectedFacilityId: booking.facilityId,
      choosenFacility: booking as HomeCareServiceGroup & PackageFacilityOffer,
      packageService: group.packageServices,
      includedServices: group.includedServices,
      selectedLocation: place,
    });
    if (careService?.careElementType === 'CON') {
      const offers = careService.bookingApplicableFacilities;
      this.consultations.openConsultation(
        state,
        offers?.find(({ facilityId }) => facilityId === state.selectedFacilityId),
      );
    } else void this.navigation.navigateForward(BOOKING_PAGE, { info: state });
  }

  private async openSlots(
    { directiveCode, clinicCode, facilityId }: HomeCareServiceGroup,
    healthPackage: HealthPackage,
    unavailable: () => void,
  ): Promise<void> {
    const request = { careService: directiveCode, clinicCode, category: [], searchStr: '', facilityId };
    const found = await this.step.runHere(this.homeCare.getHomeCareServices(request));
    if (!found) return;
    const serviceList = found.reply.filter(({ code }) => code === healthPackage.code);
    if (!serviceList.length) return unavailable();
    for (const service of serviceList) Object.assign(service, { checked: true, selected: true });
    this.flow.updateFlowResources('fromPackgeToHHC', healthPackage);
    this.flow.updateFlowResources('serviceList', serviceList);
    await this.navigation.navigateForward('/homr-care-slots');
  }
}

const BOOKING_PAGE = '/health-package/health-package-dtl/health-package-slot';
