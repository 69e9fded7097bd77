import { Injectable, inject } from '@angular/core';

import { BookingFlowStore } from '../../core/flows/booking-flow.store';
import { MasterNames } from '../../core/master/master-names';
import type { Practitioner, Speciality } from '../../core/master/master.types';
import { AnalyticsPort } from '../../core/platform/analytics';
import { TranslatePipe } from '../../core/translate/translate.pipe';

/** What analytics learns of the way to a doctor and a time: the lists that were shown, and what was chosen from them. */
@Injectable({ providedIn: 'root' })
export class DiscoveryEvents {
  private readonly analytics = inject(AnalyticsPort);
  private readonly flow = inject(BookingFlowStore);
  private readonly names = inject(MasterNames);
  private readonly translate = inject(TranslatePipe);

  /** A picker tells the type itself: it may serve another booking than the flow's. */
  listShown(action: 'choose_clinic' | 'choose_specialty' | 'choose_practitioner', appointmentType?: string): void {
    this.send(action, undefined, appointmentType);
  }

  clinicChosen(facilityId: string): void {
    this.send('step_option_choose_clinic', { clinic_name: this.names.getFacilityName(facilityId) });
  }

  specialityChosen({ specialityName }: Speciality): void {
    const specialty = this.translate.transform(specialityName, 'LANGARRAY', 'name');
    this.send('step_option_choose_specialty', { specialty });
  }

  doctorChosen({ resourceName }: Practitioner): void {
    const practitioner = this.translate.transform(resourceName, 'LANGARRAY', 'name');
    this.send('step_option_choose_practitioner', { practitioner });
  }

  send(action: string, parameters?: object, appointmentType = this.flow.getFlowResources().appointmentType): void {
    const isVideo = appointmentType === 'VIDEO';
    this.analytics.analyticsTrackEvent(isVideo ? 'Online Consultation' : 'Clinic Appointments', action, parameters);
  }
}
