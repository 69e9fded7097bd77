/*
 * Shows the doctor picked in the search and a card for each clinic where that doctor can be seen.
 * Both come from the shared store, and tapping a card hands its entry, which carries doctor and
 * clinic together, back to the store to confirm. The free days come from the shared availability
 * marks. If they fail to load, a compact notice above the list offers them again while the clinics
 * stay open to choice. Without any clinic an empty message takes the place of the list.
 */
import { Component, inject } from '@angular/core';
import { businessOutline } from 'ionicons/icons';

import { DoctorSpecialityPipe } from '../../core/translate/doctor-speciality.pipe';
import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { AvailabilityMarks } from '../availability/availability-marks';
import { DoctorCardComponent } from '../widgets/doctor-card.component';
import { portraitOf } from '../widgets/portrait';
import { ClinicChooserStore } from './clinic-chooser.store';

/** One doctor, and the clinics to choose from: what a visit costs there, and when the doctor is free. */
@Component({
  selector: 'app-doctor-clinics',
  imports: [
    DoctorCardComponent,
    DoctorSpecialityPipe,
    EmptyStateComponent,
    LoadStateComponent,
    MasterTranslatePipe,
    TranslatePipe,
  ],
  template: `
    @if (store.selectedPractFormSearch; as doctor) {
      <div class="v-row">
        <img class="v-arch" alt="" [src]="portraitOf(doctor)" />
        <span class="text">
          <span class="v-heading">{{ doctor.resourceName | translate: 'LANGARRAY' : 'name' }}</span>
          <span class="v-small v-quiet">{{ doctor | doctorSpeciality: 'INFO' }}</span>
        </span>
      </div>
    }
    @if (store.clinicsOfDoctor.length) {
      <h2>{{ 'FINDDOCSPEC#TITLE#LABEL#AVAIL#CLINICS' | translate }}</h2>
      @let daysFailed = availability.days.state() === 'failed';
      @if (daysFailed) {
        <app-load-state compact failedText="SLOTS#MOBILE#MESSAGE#NOTLOADED" [of]="availability.days" />
      }
      <ul class="v-stack">
        @for (entry of store.clinicsOfDoctor; track $index) {
          <li>
            <app-doctor-card
              [doctor]="entry"
              [heading]="entry.facilityId | masterTranslate: 'FACNAME'"
              [subtitle]="entry.facilityId | masterTranslate: 'FACADDRESS'"
              [picture]="entry.facilityId | masterTranslate: 'FACIMAGE'"
              [chargeFor]="store.chargeFor"
              [dates]="daysFailed && entry.isfetchingdays ? undefined : entry.slotDates"
              (chosen)="store.confirmPractitioner(entry)"
            />
          </li>
        }
      </ul>
    } @else {
      <app-empty-state [icon]="businessOutline" text="ERRORMODAL#NOCLINIC#HEADER#MSG" />
    }
  `,
  styleUrl: '../widgets/lists.css',
  styles: `
    h2 {
      margin-block: var(--v-space-4) var(--v-space-3);
    }
    app-load-state {
      margin-bottom: var(--v-space-3);
    }
  `,
})
export class DoctorClinicsComponent {
  /**
   * The instance provided by the page, so the doctor chosen in an earlier view is still known
   * here. Another instance would start without that choice.
   */
  protected readonly store = inject(ClinicChooserStore);
  /**
   * Its failure is weighed entry by entry: a clinic whose days were still being fetched gets
   * undefined for its dates, while one that already has them keeps them. With three clinics and
   * one still fetching, two go on showing their days.
   */
  protected readonly availability = inject(AvailabilityMarks);
  /**
   * A template reaches members of its class but not imports, so the function and the icon are
   * handed through here.
   */
  protected readonly portraitOf = portraitOf;
  protected readonly businessOutline = businessOutline;
}
