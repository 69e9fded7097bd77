import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';

import { NavParams } from '../../core/navigation/nav-params';
import { RegistrationMastersService } from '../../core/requests/registration-masters.service';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { FormBuilderService } from '../../shared/forms/form-builder.service';
import type { ControlSpec, FormDefinition } from '../../shared/forms/form-definition';
import { GeneratedFormComponent } from '../../shared/forms/generated-form.component';
import { PLACE_OPTIONS, fillPlaces } from '../../shared/forms/place-lists';
import { firstWrong } from '../../shared/inputs/first-wrong';
import { PageComponent } from '../../shared/widgets/page.component';

const NEW = { title: 'MANAGEADDR#HEADER#TITLE#NEWADDR', button: 'MANAGEADDR#HEADER#FOOTER#NEWADDR' };
const EDIT = { title: 'MANAGEADDR#HEADER#TITLE#EDITADDR', button: 'MANAGEADDR#HEADER#FOOTER#EDITADDR' };

const field = (name: string, label: string, more: Partial<ControlSpec> = {}): ControlSpec => ({
  type: 'control',
  name,
  title: `ADDRFORM#FORM#LABEL#${label}`,
  validators: [Validators.required],
  ...more,
});

const place = (name: keyof typeof PLACE_OPTIONS): ControlSpec =>
  field(name, name.toUpperCase(), { input: 'search_select', selectList: [], selectOptions: PLACE_OPTIONS[name] });

const addressForm = (): FormDefinition => [
  {
    type: 'group',
    name: 'basic',
    child: [
      field('addrtype', 'ADDRTYPE', {
        input: 'select',
        value: 'M',
        selectList: [],
        selectOptions: { name: 'name', value: 'value' },
      }),
      field('addrline1', 'ADDRLN1'),
      field('addrline2', 'ADDRLN2'),
      field('pincode', 'PINCODE', { input: 'code' }),
      place('state'),
      { ...place('city'), conditionalField: 'state' },
      place('town'),
      // Drawn by the page. An empty box is an answer too.
      field('applyall', 'APPLYALL', { value: false, hide: true }),
    ],
  },
];

/** A postal address. It is checked, and then kept nowhere: no server takes it. */
@Component({
  selector: 'app-manage-address-form',
  imports: [GeneratedFormComponent, IonButton, PageComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    <app-page [heading]="texts.title | translate">
      <app-generated-form [form]="registerForm" [definition]="register">
        <ng-template let-entry let-control="control">
          @if (entry.name === 'applyall') {
            <label class="in-option">
              <input type="checkbox" [formControl]="control" />
              {{ entry.title | translate }}
            </label>
          }
        </ng-template>
      </app-generated-form>
      <div foot class="v-foot">
        <ion-button (click)="initUpdate()">{{ texts.button | translate }}</ion-button>
      </div>
    </app-page>
  `,
})
export class ManageAddressFormPage {
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private readonly showFirstWrong = firstWrong();

  protected readonly texts = inject(NavParams).take<{ type?: string }>()?.type === 'NEW' ? NEW : EDIT;
  protected readonly register = addressForm();
  protected readonly registerForm = inject(FormBuilderService).generateForm(this.register);

  constructor() {
    inject(RegistrationMastersService)
      .getCityDetails()
      .pipe(takeUntilDestroyed())
      .subscribe((rows) => fillPlaces(this.register, rows));
  }

  protected initUpdate(): void {
    if (this.registerForm.valid) return;
    this.registerForm.markAllAsTouched();
    this.showFirstWrong();
    void this.toasts.presentToast(this.translate.transform('MANAGEADDR#MESSAGE#ERROR#MANDATORYFIELDS'));
  }
}
