import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { chevronBack } from 'ionicons/icons';

import { BookingEntry } from '../../visits/appointments/booking-entry';
import { LanguageService } from '../../core/language/language.service';
import { MasterDataState } from '../../core/master/master-data.state';
import type { MasterCode, Practitioner } from '../../core/master/master.types';
import { DoctorSpecialityPipe } from '../../core/translate/doctor-speciality.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { portraitOf } from '../widgets/portrait';
import { ProfileSectionComponent } from './profile-section.component';

/** What master data tells of a doctor. Opened as a dismissible sheet. */
@Component({
  selector: 'app-dr-profile-detail-modal',
  imports: [DoctorSpecialityPipe, IonButton, IonIcon, ProfileSectionComponent, TranslatePipe],
  template: `
    <header class="v-sheet-head">
      <button type="button" class="v-sheet-back" [attr.aria-label]="'lbl_back' | translate" (click)="continue(null)">
        <ion-icon name="chevron-back" aria-hidden="true" />
      </button>
      <h2 class="v-title">{{ 'FINDDOC#TITLE#LABEL#PROFILE' | translate }}</h2>
    </header>
    <div class="v-sheet-body">
      <div class="doctor">
        <img class="v-arch" alt="" [src]="portraitOf(drObj())" />
        <div>
          <p class="v-heading">{{ drObj().resourceName | translate: 'LANGARRAY' : 'name' }}</p>
          <p class="v-quiet">
            {{ (drObj()['specialityName'] | translate: 'LOCALE' : 'name') || (drObj() | doctorSpeciality) }}
          </p>
        </div>
      </div>
      @for (block of blocks(); track $index) {
        @for (section of block.sections; track $index) {
          <app-profile-section [section]="section" [subSpecialityList]="subSpecialityList() ?? []" />
        } @empty {
          <p class="none v-quiet">{{ 'APPT#PRACT#PROFILE#NODATA' | translate }}</p>
        }
      }
    </div>
    @if (showBookAppointment()) {
      <div class="v-sheet-actions">
        <ion-button (click)="bookAppointment()">{{ 'FINDDOC#MODAL#LABEL#BOOKAPPOINTMENT' | translate }}</ion-button>
      </div>
    }
  `,
  styles: `
    .v-sheet-body {
      gap: var(--v-space-5);
      margin-top: var(--v-space-3);
    }
    .doctor {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-3) var(--v-space-4);
    }
    .doctor > div {
      flex: 1 1 8rem;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    img {
      width: 80px;
    }
    .none {
      padding: var(--v-space-6) var(--v-space-4);
      border-radius: var(--v-radius-m);
      background: var(--v-mist);
      text-align: center;
    }
  `,
})
export class DrProfileDetailModalComponent {
  static readonly dialogLabel = 'FINDDOC#TITLE#LABEL#PROFILE';

  private readonly sheet = inject(IonModalToken);
  private readonly entry = inject(BookingEntry);
  private readonly profiles = inject(MasterDataState).getPractProfiles() ?? [];
  private readonly lang = inject(LanguageService).getCurrentLanguage();

  readonly drObj = input.required<Practitioner>();
  readonly showBookAppointment = input<boolean>();
  readonly subSpecialityList = input<MasterCode[] | null>();

  protected readonly portraitOf = portraitOf;
  /** A doctor without a profile reads like one with an empty one. */
  protected readonly blocks = computed(() => {
    const { personId } = this.drObj();
    const drProfile = this.profiles.find((entry) => !!personId && entry.personId === personId);
    return drProfile ? (drProfile.profile ?? []).filter(({ locale }) => locale === this.lang) : [{ sections: [] }];
  });

  constructor() {
    addIcons({ chevronBack });
  }

  protected continue(value: null): void {
    void this.sheet.dismiss(value);
  }

  /** Begins like any clinic booking: the doctor shown is not chosen by it. */
  protected bookAppointment(): void {
    this.entry.start('HOSPITAL');
    void this.sheet.dismiss();
  }
}
