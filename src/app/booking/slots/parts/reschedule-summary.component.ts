import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { calendarOutline } from 'ionicons/icons';

import type { BookingSelections } from '../../../core/flows/booking-flow.types';
import { portraitOf } from '../../../discovery/widgets/portrait';
import { photoOf } from '../../../family/data/photo';
import { MomentPipe } from '../../../shared/pipes/moment';
import { TranslatePipe } from '../../../shared/translate/translate.pipe';
import { PatientAvatarComponent } from '../../../shared/widgets/patient-avatar.component';

/** The appointment that is being moved. */
@Component({
  selector: 'app-reschedule-summary',
  imports: [IonIcon, MomentPipe, PatientAvatarComponent, TranslatePipe],
  template: `
    @let patient = selections().selectedPatient;
    @let doctor = selections().selectedPractitionerObj;
    <h2>{{ 'FINDDOC#CONFIRM#LABEL#APPT_DETAILS' | translate }}</h2>
    <div class="v-card v-rows">
      @if (patient) {
        <div class="v-row">
          <app-patient-avatar [image]="photoOf(patient)" [personname]="patient.personname" />
          <div class="v-grow">
            <span class="v-small v-quiet">{{ 'FINDDOC#CONFIRM#LABEL#APPT_FOR' | translate }}</span>
            <span class="v-strong">{{ patient.personname }}</span>
            <span class="v-small v-quiet"
              ><bdi>{{ patient.uhid }}</bdi></span
            >
          </div>
        </div>
      }
      @if (doctor) {
        <div class="v-row">
          <img class="v-arch" alt="" [src]="portraitOf(doctor)" />
          <div class="v-grow">
            <span class="v-small v-quiet">{{ 'FINDDOC#CONFIRM#LABEL#CONSULT_WITH' | translate }}</span>
            <span class="v-strong">{{ doctor.resourceName | translate: 'LOCALE' : 'name' }}</span>
            <span class="v-small v-quiet">
              {{ selections().selectedSpecialityObj?.specialityName | translate: 'LOCALE' : 'name' }}
            </span>
          </div>
        </div>
      }
      <div class="v-band">
        <div class="v-row">
          <span class="v-icon-square"><ion-icon name="calendar-outline" aria-hidden="true" /></span>
          <div class="v-grow">
            <span class="v-small v-quiet">{{ 'FINDDOC#CONFIRM#LABEL#PREV_APPT' | translate }}</span>
            <span class="v-strong">
              {{
                selections().prevSlot?.appointmentDateTime
                  | moment: 'D MMM YYYY, hh:mm a' : 'YYYY-MM-DD HH:mm' : 'LOCALE'
              }}
            </span>
          </div>
        </div>
      </div>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--v-space-2);
      margin-bottom: var(--v-space-3);
    }
    app-patient-avatar {
      font-size: 16px;
    }
  `,
})
export class RescheduleSummaryComponent {
  readonly selections = input.required<BookingSelections>();

  protected readonly portraitOf = portraitOf;
  protected readonly photoOf = photoOf;

  constructor() {
    addIcons({ calendarOutline });
  }
}
