import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronDown, createOutline, informationCircleOutline, medkitOutline } from 'ionicons/icons';

import { BookingEntry } from '../../visits/appointments/booking-entry';
import { NavParams } from '../../core/navigation/nav-params';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Sheets } from '../../core/ui/sheets';
import { ShownPipe } from '../../shared/pipes/moment';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { PageComponent } from '../../shared/widgets/page.component';
import { dayGiven } from './dose-date';
import { EnterVaccineDetailsModalComponent } from './enter-vaccine-details.modal';
import { DOSE_STATES, type OpenedVaccine, type VaccineDose } from './vaccine.types';

/** The doses of one vaccine. */
@Component({
  selector: 'app-vaccine-dose-details',
  imports: [EmptyStateComponent, IonButton, IonIcon, PageComponent, TranslatePipe],
  templateUrl: './vaccine-dose-details.page.html',
  styleUrl: './vaccine-dose-details.page.css',
})
export class VaccineDoseDetailsPage {
  private readonly sheets = inject(Sheets);
  private readonly booking = inject(BookingEntry);
  private readonly shown = inject(ShownPipe);

  protected readonly drugDetails = inject(NavParams).take<OpenedVaccine>()?.drugDetails;
  protected readonly states = DOSE_STATES;
  protected readonly icons = { chevronDown, createOutline, informationCircleOutline, medkitOutline };

  /** What is known of the dose. */
  protected factsOf({ period, date, age, administeredBy, place }: VaccineDose): [label: string, text: string][] {
    const facts: [string, string][] = [
      ['VACCINE#BYVACCINE#DUEPERIOD', period],
      ['VACCINE#BYVACCINE#ADMISTEREDON', this.shown.transform(dayGiven(date), 'DAY')],
      ['VACCINE#BYVACCINE#PATIENTAGE', age],
      ['VACCINE#BYVACCINE#ADMISTEREDBY', administeredBy],
      ['VACCINE#BYVACCINE#PLACE', place],
    ];
    return facts.filter(([, text]) => text);
  }

  protected openvaccinedetailsmodal(doseDetails: VaccineDose, type: 'ADD' | 'EDIT'): void {
    void this.sheets.open(EnterVaccineDetailsModalComponent, { doseDetails, type }, { dismissible: true });
  }

  protected Bookappt(): void {
    this.booking.start('HOSPITAL');
  }
}
