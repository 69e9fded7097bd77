import { Injectable, inject } from '@angular/core';
import { Facilities } from '../../core/master/facilities';
import type { Practitioner } from '../../core/master/master.types';
import { PermissionService } from '../../core/permissions/permission.service';
import { FixedAnswers } from '../../core/settings/fixed-answers';
import { ProviderSettings } from '../../core/settings/provider-settings';

type Id = string | null | undefined;

/** The scheduler control behind each code, and the one text that switches it on. */
const CONTROLS: Partial<Record<string, [control: string, on: string]>> = {
  BOOK: ['directBooking', 'true'],
  PAYONBOOKVISIT: ['payableOnline', 'true'],
  PAYONBOOKVC: ['payableOnlineForVidConsultation', 'Y'],
  PAYLATERVISIT: ['optionalPay', 'Y'],
  PAYLATERVC: ['optionalPayForVideo', 'Y'],
  PAYONCHECKINVISIT: ['payableOnVisit', 'true'],
  PAYONCHECKINVC: ['payableVisitForVidConsultation', 'Y'],
};

/** Whether a practitioner can be booked, and when appointments can be paid in the app. */
@Injectable({ providedIn: 'root' })
export class PractitionerControls {
  private readonly facilities = inject(Facilities);
  private readonly permission = inject(PermissionService);
  private readonly fixed = inject(FixedAnswers);
  private readonly settings = inject(ProviderSettings);

  /** `discovered`: a doctor found by search, who may be in no facility's list. */
  checkPractitionerControls(facilityId: Id, resourceId: Id, code: string, discovered?: Practitioner | null): boolean {
    const practitioner =
      discovered?.['isDiscoveredDoctor'] && this.fixed.getBookingConcept() === 'FACILITYUNSPECIFIC'
        ? discovered
        : this.facilities
            .getFacilityFromResourceMaster(facilityId)
            ?.practitioners?.find((entry) => entry.resourceId === resourceId);
    if (!practitioner) return false;
    if (code === 'PAYFORINSURANCEPATIENT') return !!this.permission.canViewOption('ENABLEPAYONCONSULTFORINS');
    // A provider without a payment page takes no money at the booking, whatever the doctor's entry says.
    if (code.startsWith('PAYONBOOK') && !this.settings.getPaymentUrl()) return false;
    const rule = CONTROLS[code];
    return !!rule && practitioner.schedulerControls?.[rule[0]] === rule[1];
  }

  /** The provider takes payments for appointments. */
  checkAppointmentMasterControls(): boolean {
    return this.settings.getPaymentGateway() && this.settings.canPayForService('appointments');
  }
}
