import { Injectable, inject } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { type Observable, concat, map, take } from 'rxjs';

import { BookingFlowService } from '../../visits/appointments/booking-flow.service';
import { APPT_TYPE_HOSPITAL, APPT_TYPE_VIDEO } from '../../core/constants/codes';
import { Facilities } from '../../core/master/facilities';
import type { FacilityServices, Practitioner, Speciality } from '../../core/master/master.types';
import { Practitioners } from '../../core/master/practitioners';
import { PermissionService } from '../../core/permissions/permission.service';
import { type FacilitiesMode, PatientFacilitiesService } from '../../core/requests/patient-facilities.service';
import { FixedAnswers } from '../../core/settings/fixed-answers';
import { OfferedClinics } from '../../discovery/data/offered-clinics';
import type { PromotionalVideo, VideoControls } from './promotional-videos';

const AT_CLINIC = ['HOSP', 'HOSPVIDEO'];
const BY_VIDEO = ['VIDEO', 'HOSPVIDEO'];

/** Whom, where and how the patient books from a video. */
export interface BookingTarget {
  resources: FacilityServices[];
  appointmentType: typeof APPT_TYPE_HOSPITAL | typeof APPT_TYPE_VIDEO;
  selectedFacility: FacilityServices;
  selectedSpeciality: Speciality;
  selectedPractitioner: Practitioner;
}

/** From a video to its doctor's free times. */
@Injectable({ providedIn: 'root' })
export class VideoBooking {
  private readonly patientFacilities = inject(PatientFacilitiesService);
  private readonly facilities = inject(Facilities);
  private readonly practitioners = inject(Practitioners);
  private readonly clinics = inject(OfferedClinics);
  private readonly permission = inject(PermissionService);
  private readonly answers = inject(FixedAnswers);
  private readonly flow = inject(BookingFlowService);
  private readonly navigation = inject(NavController);

  /** Undefined when the doctor can't be booked there in that way. */
  find(controls: VideoControls): Observable<BookingTarget | undefined> {
    const isVisit = controls.appointmentType === 'H';
    const keepEmpty = !isVisit || !!this.permission.canViewOption('USEFACILITYWITHOUTPRACTAVAILABILITY');
    const clinics = (mode: FacilitiesMode) =>
      this.patientFacilities.getFacilitiesWithAvailablePractitioner(mode, keepEmpty);
    // Without an answer the clinics are as they were.
    return concat(clinics('FRESH'), clinics('EXISTING')).pipe(
      take(1),
      map((list) => (isVisit ? this.atClinic(list, controls) : this.byVideo(list, controls))),
    );
  }

  /** Opens the doctor's times; the booking then counts for the video. */
  bookAppt(target: BookingTarget, video: PromotionalVideo): void {
    const { resources, appointmentType, selectedFacility, selectedSpeciality, selectedPractitioner } = target;
    this.flow.setFlowResources(resources, appointmentType);
    this.flow.updateFlowResources('selectedFacility', selectedFacility);
    this.flow.updateFlowResources('selectedSpeciality', selectedSpeciality.specialityId);
    this.flow.updateFlowResources('selectedSpecialityObj', selectedSpeciality);
    this.flow.updateFlowResources('selectedPractitioner', selectedPractitioner.resourceId);
    this.flow.updateFlowResources('selectedPractitionerObj', selectedPractitioner);
    this.flow.updateFlowResources('selectedVideo', video);
    void this.navigation.navigateForward('/book-appointment/choose-slot');
  }

  private atClinic(resources: FacilityServices[], controls: VideoControls): BookingTarget | undefined {
    const selectedFacility = resources.find(
      ({ facilityId }) => facilityId === controls.facility && this.clinics.isNotHiddenFacility(facilityId),
    );
    const selectedSpeciality = selectedFacility?.specialities?.find(isSpeciality(controls));
    if (!selectedFacility || !selectedSpeciality) return undefined;
    const { specialityId } = selectedSpeciality;
    const candidates =
      this.answers.getBookingConcept() === 'FACILITYSPECIFIC'
        ? selectedFacility.practitioners?.filter(
            (doctor) =>
              doctor.specialityId === specialityId && AT_CLINIC.includes(doctor.schedulerControls?.consultType ?? ''),
          )
        : this.practitioners.getAllPractitioners(true, true, AT_CLINIC, specialityId);
    const selectedPractitioner = candidates?.find(({ resourceId }) => resourceId === controls.resourceId);
    return (
      selectedPractitioner && {
        resources,
        appointmentType: APPT_TYPE_HOSPITAL,
        selectedFacility,
        selectedSpeciality,
        selectedPractitioner,
      }
    );
  }

  private byVideo(resources: FacilityServices[], controls: VideoControls): BookingTarget | undefined {
    const selectedSpeciality = this.practitioners.getAllSpecialities(true, true).find(isSpeciality(controls));
    const selectedPractitioner = this.practitioners
      .getAllPractitioners(true, true, BY_VIDEO, controls.speciality)
      .find(({ resourceId }) => resourceId === controls.resourceId);
    const selectedFacility = this.facilities.getFacilityServiceByFacilityId(selectedPractitioner?.facilityId);
    if (!selectedSpeciality || !selectedPractitioner || !selectedFacility) return undefined;
    return {
      resources,
      appointmentType: APPT_TYPE_VIDEO,
      selectedFacility,
      selectedSpeciality,
      selectedPractitioner,
    };
  }
}

function isSpeciality({ speciality }: VideoControls) {
  return ({ specialityId }: Speciality) => specialityId === speciality;
}
