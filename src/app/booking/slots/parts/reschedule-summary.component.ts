import { Component, input } from '@angular/core';

import type { BookingSelections } from '../../../core/flows/booking-flow.types';
import { selectedFacilityId } from '../../../core/flows/selections';
import { portraitOf } from '../../../discovery/widgets/portrait';
import { FormerTimeComponent } from '../../../visits/checkout/former-time.component';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { SummaryRowComponent } from '../../../shared/widgets/summary-row.component';

/** The appointment that is being moved. */
@Component({
  selector: 'app-reschedule-summary',
  imports: [FormerTimeComponent, SummaryRowComponent, TranslatePipe],
  template: `
    @let patient = selections().selectedPatient;
    @let doctor = selections().selectedPractitionerObj;
    <h2>{{ 'FINDDOC#CONFIRM#LABEL#APPT_DETAILS' | translate }}</h2>
    <div class="v-card v-rows">
      @if (patient) {
        <app-summary-row label="FINDDOC#CONFIRM#LABEL#APPT_FOR" [patient]="patient" />
      }
      @if (doctor) {
        <app-summary-row label="FINDDOC#CONFIRM#LABEL#CONSULT_WITH">
          <img picture class="v-arch" alt="" [src]="portraitOf(doctor)" />
          <b class="v-strong">{{ doctor.resourceName | translate: 'LOCALE' : 'name' }}</b>
          <span class="v-small v-quiet">
            {{ selections().selectedSpecialityObj?.specialityName | translate: 'LOCALE' : 'name' }}
          </span>
        </app-summary-row>
      }
      <div class="v-band">
        <app-summary-row icon="calendar" label="FINDDOC#CONFIRM#LABEL#PREV_APPT">
          <b class="v-strong">
            <app-former-time
              [time]="selections().prevSlot?.appointmentDateTime"
              [facilityId]="facilityOf(selections())"
            />
          </b>
        </app-summary-row>
      </div>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--v-space-2);
      margin-bottom: var(--v-space-3);
    }
  `,
})
export class RescheduleSummaryComponent {
  readonly selections = input.required<BookingSelections>();

  protected readonly facilityOf = selectedFacilityId;
  protected readonly portraitOf = portraitOf;
}
