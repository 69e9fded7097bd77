import { Component, computed, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward } from 'ionicons/icons';

import { DoctorSpecialityPipe } from '../../core/translate/doctor-speciality.pipe';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ErDoctor } from './emergency.types';

/** Who is on duty in the emergency room. */
@Component({
  selector: 'app-emergency-doctors',
  imports: [DoctorSpecialityPipe, IonIcon, TranslatePipe],
  template: `
    @for (doctor of listed(); track doctor.resourceId) {
      <button type="button" class="v-card" (click)="chosen.emit(doctor)">
        <img class="v-arch" [src]="doctor.resourceAvatarURL || './assets/icon/dummy_pract_prim.svg'" alt="" />
        <span class="v-grow">
          <b class="v-strong">{{ doctor.resourceName | translate: 'LOCALE' : 'name' }}</b>
          <span class="v-small v-quiet">{{ doctor | doctorSpeciality: 'INFO' }}</span>
        </span>
        <ion-icon class="flip-rtl" [icon]="chevronIcon" aria-hidden="true" />
      </button>
    }
  `,
  styles: `
    .v-card {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-2) 14px;
    }
    .v-grow {
      display: flex;
      flex: 1 1 7rem;
      flex-direction: column;
      min-width: 0;
      overflow-wrap: anywhere;
    }
    ion-icon {
      flex: none;
      margin-inline-start: auto;
      color: var(--v-text-2);
      font-size: 20px;
    }
  `,
  host: { class: 'v-stack' },
})
export class EmergencyDoctorsComponent {
  readonly doctors = input.required<readonly ErDoctor[]>();
  readonly chosen = output<ErDoctor>();

  protected readonly listed = computed(() => this.doctors().filter((doctor) => !doctor['showPractWithIdOnly']));
  protected readonly chevronIcon = chevronForward;
}
