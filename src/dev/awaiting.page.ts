import { Component, inject } from '@angular/core';

import { portrait } from '../../sandbox/pictures/portrait';
import type { AwaitingServiceEntry, UnbilledEncounter } from '../app/appointments/recent/consult-again-card.component';
import { HomeCardConsultAgainComponent } from '../app/appointments/recent/consult-again-card.component';
import { MasterDataState } from '../app/core/master/master-data.state';
import { PageComponent } from '../app/shared/widgets/page.component';

const text = (en: string, ar: string) => [
  { locale: 'en', name: en },
  { locale: 'ar', name: ar },
];
const isArabic = document.documentElement.lang === 'ar';

const service = (_icon: string, en: string, ar: string): AwaitingServiceEntry => ({
  _icon,
  packageInfo: { packageObject: { name: text(en, ar) } },
  _patientObj: { personname: isArabic ? 'نورة الحربي' : 'Nora Al-Harbi' },
});

/** Services that wait to be booked, as home and a list of their own will show them. */
@Component({
  selector: 'app-awaiting-page',
  imports: [HomeCardConsultAgainComponent, PageComponent],
  template: `
    <app-page heading="Awaiting services">
      <div class="v-stack">
        @for (entry of services; track entry) {
          <app-home-card-consult-again viewType="AWAITINGLISTAPPTS" [selectedAppointment]="entry" />
        }
        @for (entry of services; track entry) {
          <app-home-card-consult-again viewType="AWAITINGLISTAPPTSALL" [selectedAppointment]="entry" />
        }
        <app-home-card-consult-again viewType="DOCRECSERVICELIST" [selectedEncounter]="encounter" />
      </div>
    </app-page>
  `,
})
export class AwaitingPage {
  protected readonly services = [
    service('LAB', 'Heart check', 'فحص القلب'),
    service('CONSULT', 'Diabetes programme, first year', 'برنامج السكري، السنة الأولى'),
  ];
  protected readonly encounter: UnbilledEncounter = {
    encounterId: 'E1',
    facilityId: '10',
    practitionerId: 'D1',
    clinicName: isArabic ? 'عيادة الأسرة' : 'Family clinic',
  };

  constructor() {
    const doctor = {
      resourceId: 'D1',
      resourceName: text('Dr. Reem Al-Zahrani', 'د. ريم الزهراني'),
      resourceAvatarURL: `data:image/svg+xml,${encodeURIComponent(portrait('D1') ?? '')}`,
      specialityId: 'FAM',
    };
    inject(MasterDataState).facilityServices = [{ facilityId: '10', practitioners: [doctor] }];
  }
}
