import { Component } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';

import { FormInputErrorComponent } from '../app/shared/inputs/form-input-error.component';
import { CustomInputGroupComponent } from '../app/shared/inputs/input-group.component';

const CITIES = Array.from({ length: 5000 }, (_, i) => ({
  cityCode: i + 1,
  cityDesc: `City ${i + 1}`,
  stateCode: i % 2 ? 'EAST' : 'WEST',
}));

@Component({
  selector: 'app-inputs-page',
  imports: [CustomInputGroupComponent, FormInputErrorComponent, IonContent, ReactiveFormsModule],
  template: `
    <ion-content>
      <div style="display: grid; gap: 20px; padding-block: 20px">
        @for (field of fields; track field) {
          <div>
            <app-custom-input-group
              [type]="field.type"
              [label]="field.label"
              [formControl]="field.control"
              [required]="!!field.required"
              [readonly]="!!field.readonly"
              [hasError]="field.control.touched && field.control.invalid"
              [prefix]="field.prefix"
              [selectList]="field.list ?? []"
              [selectOptions]="field.options"
              [enableRefresh]="!!field.refresh"
              [radioList]="field.radios ?? []"
              [radioOptions]="{ name: 'name', value: 'value' }"
              [dateMax]="field.dateMax"
              [preferWheel]="!!field.wheel"
            />
            <app-form-input-error [control]="field.control" />
          </div>
        }
      </div>
    </ion-content>
  `,
})
export class InputsPage {
  protected readonly fields = [
    { type: 'mobile_input', label: 'SIGNIN#MOBILE#LABEL#MOBILE', value: { mobileNumber: '505550142' } },
    { type: 'password', label: 'SIGNIN#MOBILE#LABEL#PASSWORD', value: 'secret' },
    { type: 'text', label: 'PAT_REGISTRATION#FORM#LABEL#EMAIL', value: 'nora@', wrong: true },
    { type: 'text', label: 'NEWDEPOSIT#HEADER#LABEL#ENTERAMOUNT', prefix: 'SAR', required: true },
    { type: 'name', label: 'PAT_REGISTRATION#FORM#LABEL#FIRSTNAME', value: 'Nora', readonly: true },
    { type: 'otp', label: 'SIGNIN#MOBILE#LABEL#CHECKOTP', value: '123' },
    { type: 'date', label: 'PAT_REGISTRATION#FORM#LABEL#DOB', required: true, dateMax: '2026-12-26' },
    { type: 'date', label: 'PAT_REGISTRATION#FORM#LABEL#DOB', value: '05-03-2024', wheel: true },
    { type: 'time', label: 'lbl_time', value: '14:15' },
    {
      type: 'search_select',
      label: 'PAT_REGISTRATION#FORM#LABEL#CITY',
      list: CITIES,
      options: cities(),
      refresh: true,
    },
    {
      type: 'select',
      label: 'PAT_REGISTRATION#FORM#LABEL#STATE',
      list: CITIES.slice(0, 4),
      options: cities(),
      value: 2,
    },
    { type: 'country_select_img', label: 'PAT_REGISTRATION#FORM#LABEL#COUNTRY', value: ['Saudi Arabia', 'sa'] },
    { type: 'custom_radio', label: 'PAT_REGISTRATION#FORM#LABEL#GENDER', radios: genders(), value: 'F' },
    { type: 'default_radio', label: 'PAT_REGISTRATION#FORM#LABEL#GENDER', radios: genders(), value: 'F' },
    { type: 'segment', label: 'PAT_REGISTRATION#FORM#LABEL#GENDER', radios: genders(), value: 'F' },
    { type: 'checkbox', label: 'PAT_REGISTRATION#FORM#LABEL#GENDER', radios: genders() },
    {
      type: 'rating',
      label: 'PAT_REGISTRATION#FORM#LABEL#PAYER',
      radios: [1, 2, 3, 4, 5].map((value) => ({ value, name: String(value) })),
      value: 4,
    },
    { type: 'incrementnumber', label: 'PAT_REGISTRATION#FORM#LABEL#PINCODE', value: 250 },
    { type: 'textarea', label: 'UPL_DOC#FORM#LABEL#REPORT_NOTES' },
    { type: 'button_select', label: 'PAT_REGISTRATION#FORM#LABEL#CITY', list: CITIES, options: cities() },
  ].map(toField);
}

interface Field {
  type: string;
  label: string;
  value?: unknown;
  wrong?: boolean;
  required?: boolean;
  readonly?: boolean;
  prefix?: string;
  list?: object[];
  options?: ReturnType<typeof cities>;
  refresh?: boolean;
  radios?: object[];
  dateMax?: string;
  wheel?: boolean;
}

function toField(field: Field) {
  const control = new FormControl<unknown>(field.value, field.wrong ? Validators.email : null);
  if (field.wrong) control.markAsTouched();
  return { ...field, control };
}

function cities() {
  return { name: 'cityDesc', value: 'cityCode', choose: 'cityDesc' };
}

function genders() {
  return [
    { name: 'PAT_REGISTRATION#FORM#GENDER_OPT#MALE', value: 'M' },
    { name: 'PAT_REGISTRATION#FORM#GENDER_OPT#FEMALE', value: 'F' },
  ];
}
