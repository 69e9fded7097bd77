import { Component, inject } from '@angular/core';

import { UpcomingAppointmentPreviewComponent } from '../app/appointments/card/appointment-card.component';
import type { Appointment } from '../app/core/flows/appointment.types';
import { MasterDataState } from '../app/core/master/master-data.state';
import { instantIn } from '../app/core/util/dates';
import { PageComponent } from '../app/shared/widgets/page.component';

const isArabic = document.documentElement.lang === 'ar';
const text = (en: string, ar: string) => (isArabic ? ar : en);
const inHours = (hours: number) => instantIn('Asia/Riyadh', Date.now() + hours * 3_600_000).format('YYYY-MM-DD HH:mm');

const visit = (appointmentId: string, hours: number, _serviceStatus?: Appointment['_serviceStatus']): Appointment => ({
  appointmentId,
  dttm: inHours(hours),
  facilityId: '10',
  practitionerName: text('Dr. Hana Saadeh', 'د. هناء سعادة'),
  clinicName: text('Emergency', 'الطوارئ'),
  personName: text('Nora Al-Harbi', 'نورة الحربي'),
  _serviceStatus,
});

/** Cards of visits that are no doctor's appointments. */
@Component({
  selector: 'app-appointment-cards-page',
  imports: [PageComponent, UpcomingAppointmentPreviewComponent],
  template: `
    <app-page heading="Appointment cards">
      <div class="v-stack">
        @for (visit of emergencies; track visit.appointmentId) {
          <app-upcoming-appointment-preview viewType="ERREQUEST" [selectedAppointment]="visit" />
        }
        @for (service of services; track service.appointmentNo) {
          <app-upcoming-appointment-preview viewType="NEWLISTCARD" [selectedAdditionalService]="service" />
        }
      </div>
    </app-page>
  `,
})
export class AppointmentCardsPage {
  protected readonly emergencies = [visit('V1', -1), visit('V2', -30, 'A'), visit('V3', -900, 'PA')];
  protected readonly services = ['false', 'true'].map((checkedIn, index) => ({
    appointmentId: `A${index}`,
    appointmentNo: `A${index}`,
    appointmentDateTime: inHours(24 * index + 1),
    facilityId: '10',
    practitionerName: text('Maha Al-Dosari', 'مها الدوسري'),
    clinicName: text('Laboratory', 'المختبر'),
    patientName: text('Nora Al-Harbi', 'نورة الحربي'),
    checkedIn,
  }));

  constructor() {
    const facilityName = [
      { locale: 'en', name: 'Voran Palm Gate' },
      { locale: 'ar', name: 'فوران بوابة النخيل' },
    ];
    inject(MasterDataState).facilities = [{ facilityId: '10', facilityName }];
  }
}
