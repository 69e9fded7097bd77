import { Component, type OnInit, inject, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { DATE_FORMAT_ISO } from '../../core/constants/codes';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { getMoment } from '../../core/util/dates';
import { CustomInputGroupComponent } from '../../shared/inputs/input-group.component';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import { dayGiven } from './dose-date';
import type { VaccineDose } from './vaccine.types';

const ENTRY_DATE = 'DD-MM-YYYY';

/** Closes with what was entered about a dose. */
@Component({
  selector: 'app-enter-vaccine-details-modal',
  imports: [FormsModule, CustomInputGroupComponent, IonButton, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header heading="VACCINE#MODAL#ACTIONSHEET#TITLE" (closed)="close()" />
    <div class="v-sheet-body">
      <p class="v-note">{{ 'VACCINE#SAMPLE#NOTKEPT' | translate }}</p>
      <app-custom-input-group
        type="date"
        label="VACCINE#MODAL#LABEL#ADMISTEREDON"
        [format]="format"
        [dateMax]="today"
        [(ngModel)]="report.date"
      />
      <app-custom-input-group type="code" label="VACCINE#MODAL#LABEL#PATIENTAGE" [(ngModel)]="report.age" />
      <app-custom-input-group label="VACCINE#MODAL#LABEL#ADMISTEREDBY" [(ngModel)]="report.administeredBy" />
      <app-custom-input-group label="VACCINE#MODAL#LABEL#PLACE" [(ngModel)]="report.place" />
    </div>
    <div class="v-sheet-actions">
      <ion-button expand="block" (click)="submit()">{{ 'VACCINE#MODAL#BUTTONLABEL#SUBMIT' | translate }}</ion-button>
    </div>
  `,
})
export class EnterVaccineDetailsModalComponent implements OnInit {
  static readonly dialogLabel = 'VACCINE#MODAL#ACTIONSHEET#TITLE';

  readonly doseDetails = input.required<VaccineDose>();
  readonly type = input<'ADD' | 'EDIT'>('ADD');

  private readonly sheet = inject(IonModalToken);
  private readonly translate = inject(TranslatePipe);

  protected readonly format = ENTRY_DATE;
  protected readonly today = getMoment().format(DATE_FORMAT_ISO);
  protected report = { date: getMoment().format(ENTRY_DATE), age: '', administeredBy: '', place: '' };

  ngOnInit(): void {
    if (this.type() !== 'EDIT') return;
    const { date, age, administeredBy, place } = this.doseDetails();
    const [shownAge, by, where] = [age, administeredBy, place].map((text) => text && this.translate.transform(text));
    this.report = { date: dayGiven(date)?.format(ENTRY_DATE) ?? '', age: shownAge, administeredBy: by, place: where };
  }

  protected submit(): void {
    void this.sheet.dismiss(this.report);
  }

  protected close(): void {
    void this.sheet.dismiss();
  }
}
