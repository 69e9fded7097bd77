import { Injectable, inject } from '@angular/core';

import { orNothing } from '../../core/http/empty-error';
import { PermissionService } from '../../core/permissions/permission.service';
import { PatientFacilitiesService } from '../../core/requests/patient-facilities.service';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient, RepositoryAccess } from '../../core/session/session.types';
import { ExternalProfileService } from '../../core/requests/external-profile.service';

/** What registering and linking have in common. */
@Injectable({ providedIn: 'root' })
export class FamilyChanges {
  private readonly session = inject(SessionStore);
  private readonly permission = inject(PermissionService);
  private readonly patientFacilities = inject(PatientFacilitiesService);
  private readonly externalProfile = inject(ExternalProfileService);

  /** Fields for the request; none without the external identity provider. */
  externalIdentity(more: { locale?: string } = {}): { ssoDetails?: object } {
    if (!this.permission.canViewOption('EXTERNALINTERFACE')) return {};
    return {
      ssoDetails: {
        token: this.session.getStorage('SSO_TOKEN') ?? '',
        mobile: this.session.getPersonMobile(),
        countryCode: this.session.getPersonCountryCode(),
        username: this.session.getloyaltyId(),
        ...more,
      },
    };
  }

  /** The servers' tokens name the family, so a larger one comes with new tokens. */
  takeOver(patients: LinkedPatient[], repositoryAccess?: RepositoryAccess, userToken?: string): void {
    this.session.updateAfterPatientModification(patients, repositoryAccess, userToken);
    if (this.permission.getResourceListingType() === 'API') this.patientFacilities.getPatientFacilities(false);
    this.updateSSOProfileInformation();
  }

  /** Asks only where there is an external provider, and no profile is held. */
  updateSSOProfileInformation(): void {
    this.externalProfile.getUserProfile().pipe(orNothing()).subscribe();
  }
}
