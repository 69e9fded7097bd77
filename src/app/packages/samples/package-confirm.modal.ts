import { Component, inject, input } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonModalToken } from '@ionic/angular/ion-modal-token';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import { CustomInputGroupComponent } from '../../shared/inputs/input-group.component';
import { SheetHeaderComponent } from '../../shared/widgets/sheet-header.component';
import { SAMPLE_LOCATION, type SampleBooking } from './sample-packages';

/** Who comes, and when. Closes with what was filled in. */
@Component({
  selector: 'app-package-confirm-modal',
  imports: [CustomInputGroupComponent, IonButton, ReactiveFormsModule, SheetHeaderComponent, TranslatePipe],
  template: `
    <app-sheet-header [heading]="bookPackages().packageName" (closed)="sheet.dismiss()" />
    <form class="v-sheet-body" lang="en" [formGroup]="form">
      <p class="v-heading">{{ bookPackages().packagePrice }}</p>
      <app-custom-input-group
        type="default_radio"
        label="Location"
        formControlName="location"
        [radioList]="locations"
        [radioOptions]="byName"
      />
      <label>
        <span class="in-label">Name</span>
        <span class="in-field">
          <input class="in-text" placeholder="Enter name here" formControlName="firstName" />
        </span>
      </label>
      <app-custom-input-group
        type="segment"
        label="Gender"
        formControlName="gender"
        [radioList]="genders"
        [radioOptions]="byName"
      />
      <app-custom-input-group type="date" label="Date of birth" format="DD MMM YYYY" formControlName="dateOfBirth" />
      <label>
        <span class="in-label">Patient ID</span>
        <span class="in-field">
          <input class="in-text" placeholder="Enter patient ID if available" formControlName="patientID" />
        </span>
      </label>
      <app-custom-input-group type="date" label="When" format="DD MMM YYYY" formControlName="bookingDate" />
    </form>
    <div class="v-sheet-actions">
      <ion-button [disabled]="form.invalid" (click)="sheet.dismiss(form.getRawValue())">
        {{ 'CONFIRM_PACKAGE#ACTION#BUTTON#SUBMIT' | translate }}
      </ion-button>
    </div>
  `,
  styleUrl: './samples.css',
})
export class PackageConfirmModalComponent {
  readonly bookPackages = input.required<SampleBooking>();

  protected readonly sheet = inject(IonModalToken);
  protected readonly byName = { name: 'name', value: 'value' };
  protected readonly locations = [{ name: SAMPLE_LOCATION, value: SAMPLE_LOCATION }];
  protected readonly genders = [
    { name: 'Male', value: 'M' },
    { name: 'Female', value: 'F' },
  ];
  protected readonly form = inject(NonNullableFormBuilder).group({
    location: [SAMPLE_LOCATION, Validators.required],
    firstName: ['', Validators.required],
    dateOfBirth: ['', Validators.required],
    gender: ['M', Validators.required],
    patientID: ['', Validators.required],
    bookingDate: ['', Validators.required],
  });
}
