import { Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { calendarOutline, locationOutline, warningOutline } from 'ionicons/icons';

import type { Appointment } from '../../../core/flows/appointment.types';
import { MasterTranslatePipe } from '../../../shared/translate/master-translate.pipe';
import { TranslatePipe } from '../../../shared/translate/translate.pipe';
import { DisplayCurrencyComponent } from '../../../shared/widgets/display-currency.component';
import { PatientAvatarComponent } from '../../../shared/widgets/patient-avatar.component';
import { CardTexts } from '../card-texts';
import { PortraitComponent } from '../parts/portrait.component';
import { TimeLineComponent } from '../parts/time-line.component';

/** The details of a package's visit to a clinic, which has no doctor of its own. */
@Component({
  selector: 'app-package-detail-view',
  imports: [
    DisplayCurrencyComponent,
    IonIcon,
    MasterTranslatePipe,
    PatientAvatarComponent,
    PortraitComponent,
    TimeLineComponent,
    TranslatePipe,
  ],
  template: `
    @let appt = appointment();
    @if (appt.hideActions) {
      <p class="v-note">
        <ion-icon [icon]="icons.warningOutline" aria-hidden="true" />{{ 'APPTPREVIEW#NOACTION#LABEL' | translate }}
      </p>
    }
    <div
      class="v-card v-rows"
      tabindex="0"
      role="group"
      [attr.aria-label]="'APPTPREVIEW#CONFIRM#LABEL#APPT_DETAILS' | translate"
    >
      <div class="v-row">
        <app-patient-avatar [image]="appt.imageurl" [personname]="appt.personName" />
        <div class="v-grow">
          <span class="v-small v-quiet">{{ 'HEALTHPKG#APPT#PREVIEW#LABEL#ORDERFOR' | translate }}</span>
          <span class="v-strong">{{ appt.personName }}</span>
          <span class="v-small v-quiet"
            ><bdi>{{ appt.uhid }}</bdi></span
          >
        </div>
      </div>
      @if (appt.packageInfo; as packageInfo) {
        <div class="v-row">
          <app-card-portrait [appointment]="appt" />
          <div class="v-grow">
            <span class="v-small v-quiet">{{ 'HEALTHPKG#APPT#PREVIEW#LABEL#PACKAGENAME' | translate }}</span>
            <span class="v-strong">{{ texts.packageName(appt) }}</span>
          </div>
          <app-display-currency theme="black" [amount]="packageInfo.charge" [roundOff]="2" />
        </div>
      }
      <div class="v-band">
        <div class="v-row">
          <span class="v-icon-square"><ion-icon [icon]="icons.locationOutline" aria-hidden="true" /></span>
          <div class="v-grow">
            <span class="v-small v-quiet">{{ 'HEALTHPKG#APPT#PREVIEW#LABEL#FACILITY' | translate }}</span>
            <span class="v-strong">{{ appt.facilityId | masterTranslate: 'FACNAME' }}</span>
          </div>
        </div>
        <div class="v-row">
          <span class="v-icon-square"><ion-icon [icon]="icons.calendarOutline" aria-hidden="true" /></span>
          <div class="v-grow">
            <span class="v-small v-quiet">{{ 'HEALTHPKG#APPT#PREVIEW#LABEL#DATETIME' | translate }}</span>
            <app-time-line class="v-heading" [appointment]="appt" type="DETAIL3" format="D MMM YY, hh:mm a" />
          </div>
        </div>
      </div>
    </div>
  `,
  styleUrl: './detail-view.css',
})
export class PackageViewComponent {
  readonly appointment = input.required<Appointment>();

  protected readonly texts = inject(CardTexts);
  protected readonly icons = { calendarOutline, locationOutline, warningOutline };
}
