import { Component } from '@angular/core';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { delay, of } from 'rxjs';

import { AvailabilityApiService } from '../app/visits/times/availability-api.service';
import type { AvailabilityQuery } from '../app/visits/appointments/booking.types';
import { DiscoveryApiService } from '../app/discovery/data/discovery-api.service';
import type { BookingSelections } from '../app/core/flows/booking-flow.types';
import { ApptChoosePractitionerComponent } from '../app/discovery/pickers/appt-choose-practitioner.component';
import { ApptChooseSpecialityComponent } from '../app/discovery/pickers/appt-choose-speciality.component';
import { PageComponent } from '../app/shared/widgets/page.component';
import { useDemoData } from './demo-data';

export const AVAILABILITY: Partial<AvailabilityApiService> = {
  getAvailableDaysForPract: ({ practitioners, dates }: AvailabilityQuery) => {
    const free = (doctor: number) => Object.fromEntries(dates.map((date, day) => [date, (doctor + day) % 3]));
    const rows = practitioners.map((practitioner, index) => ({ practitioner, daysAvailable: free(index) }));
    return of(rows).pipe(delay(800));
  },
};

const FEVER = {
  names: [
    { locale: 'en', name: 'Fever' },
    { locale: 'ar', name: 'حمى' },
  ],
  conceptControls: { controls: { applicableSpecialities: ['FAM', 'PAED'] } },
};
export const DISCOVERY: Partial<DiscoveryApiService> = {
  getSymptomsBySearch: (text) => {
    const found = FEVER.names.some(({ name }) => name.toLowerCase().startsWith(text.toLowerCase()));
    return of({ symptomes: found ? [FEVER] : [] }).pipe(delay(400));
  },
};

/** The two pickers for a video consultation; the doctors' list follows the chosen speciality. */
@Component({
  selector: 'app-pickers-page',
  imports: [
    ApptChoosePractitionerComponent,
    ApptChooseSpecialityComponent,
    IonLabel,
    IonSegment,
    IonSegmentButton,
    PageComponent,
  ],
  providers: [
    { provide: AvailabilityApiService, useValue: AVAILABILITY },
    { provide: DiscoveryApiService, useValue: DISCOVERY },
  ],
  template: `
    <app-page heading="Pickers">
      <div class="v-stack">
        <ion-segment [value]="tab">
          <ion-segment-button value="speciality" (click)="open('speciality')">
            <ion-label>Speciality</ion-label>
          </ion-segment-button>
          <ion-segment-button value="practitioner" (click)="open('practitioner')">
            <ion-label>All doctors</ion-label>
          </ion-segment-button>
        </ion-segment>
        @if (tab === 'speciality') {
          <app-appt-choose-speciality
            [selections]="selections"
            (chooseSpecialityEvent)="open('practitioner', $event.chosenSpeciality)"
          />
        } @else {
          @for (given of [selections]; track given) {
            <app-appt-choose-practitioner
              [selections]="given"
              (choosePractitonerEvent)="outcome = $event.selectedDoc.resourceId"
            />
          }
        }
        <output>{{ outcome }}</output>
      </div>
    </app-page>
  `,
})
export class PickersPage {
  protected selections: BookingSelections = { appointmentType: 'VIDEO' };
  protected tab = 'speciality';
  protected outcome = '';

  constructor() {
    useDemoData();
  }

  protected open(tab: string, speciality?: BookingSelections['selectedSpecialityObj']): void {
    const selectedSpeciality = speciality?.specialityId;
    this.selections = { appointmentType: 'VIDEO', selectedSpeciality, selectedSpecialityObj: speciality };
    this.tab = tab;
  }
}
