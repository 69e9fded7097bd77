import { Component, DestroyRef, type OnInit, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { AbstractControl, UntypedFormGroup } from '@angular/forms';
import { type Observable, firstValueFrom } from 'rxjs';

import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { isRecord } from '../../core/http/expects';
import { readFailure } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { SamePage } from '../../core/navigation/same-page';
import { PermissionService } from '../../core/permissions/permission.service';
import { CountriesService } from '../../core/requests/countries.service';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient } from '../../core/session/session.types';
import { Toasts } from '../../core/ui/toasts';
import { Prompts } from '../../shared/prompts/prompts';
import { isRequiredField } from '../../shared/forms/form-builder.service';
import type { ControlSpec, FormLayout } from '../../shared/forms/form-definition';
import { GeneratedFormComponent } from '../../shared/forms/generated-form.component';
import { firstWrong } from '../../shared/inputs/first-wrong';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { isNationalityGuessed } from './edit-fill';
import { type BuiltForm, FormStartUp, type RegistrationParams } from './form-start-up';
import { type PatientRegistrationRequest, registrationRequest, valuesOf } from './registration-request';
import { RegistrationSender } from './registration-sender';

export type RegistrationEvent = 'COMPLETE' | 'LINKPATIENT';

/** Registers a member of the family, or edits one. Its host draws the buttons. */
@Component({
  selector: 'app-register-patient',
  imports: [GeneratedFormComponent, LoadStateComponent],
  providers: [FormStartUp, RegistrationSender],
  template: `
    <app-load-state [of]="form" failedText="ERRORMODAL#OOPS#SUBHEADER#MSG">
      @if (form.value(); as built) {
        <app-generated-form
          idPrefix="REFPATREG"
          [form]="built.layout.registerForm"
          [definition]="built.layout.register"
          [hasError]="hasError"
          [disableDefaultDate]="disableDefaultDate"
          [hideSelfRelation]="built.minimal?.defaults?.hideSelfRelation"
          (left)="built.insurance?.left($event)"
        />
      }
      <div loading class="outline" aria-hidden="true"><i></i><i></i><i></i></div>
    </app-load-state>
  `,
  styles: `
    :host {
      display: block;
    }
    i {
      display: block;
      height: 56px;
      margin-top: var(--v-space-6);
      border-radius: var(--v-radius-m);
      background: var(--v-mist-2);
      animation: v-pulse 1.2s ease-in-out infinite alternate;
    }
  `,
})
export class RegisterPatientComponent implements OnInit {
  private readonly startUp = inject(FormStartUp);
  private readonly sender = inject(RegistrationSender);
  private readonly countries = inject(CountriesService);
  private readonly session = inject(SessionStore);
  private readonly permission = inject(PermissionService);
  private readonly prompts = inject(Prompts);
  private readonly failures = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  private readonly samePage = inject(SamePage);
  private readonly destroyed = inject(DestroyRef);

  /** Read once. */
  readonly params = input.required<RegistrationParams>();
  readonly event = output<RegistrationEvent>();

  editPatientObj: LinkedPatient | undefined;
  /** A request is under way, or has succeeded and the host is leaving. */
  isSent = false;

  protected readonly form = new Load((): Observable<BuiltForm> =>
    this.startUp.build(this.params(), () => this.sendIfComplete()),
  );
  protected readonly disableDefaultDate = !!this.permission.canViewOption('CLEARDEFAULTDOBONREGISTER');

  private readonly showFirstWrong = firstWrong();
  private isFormNotValid = false;

  /** Empty until the form is built. */
  get register(): FormLayout {
    return this.form.value()?.layout.register ?? [];
  }
  get registerForm(): UntypedFormGroup | undefined {
    return this.form.value()?.layout.registerForm;
  }
  /** The choice of an insurer, which the host may offer as a button too. */
  get policyConfigSettings(): ControlSpec | undefined {
    return this.form.value()?.minimal?.spec('payerGroup');
  }

  ngOnInit(): void {
    this.editPatientObj = this.params().patientInfo;
    this.form.load();
  }

  checkRegisterFormDisable(): boolean {
    return !this.registerForm?.valid;
  }

  async initRegister(): Promise<void> {
    if (this.isSent || !this.isComplete()) return;
    const { insurance } = this.form.value() ?? {};
    insurance?.stopAsking();
    if (!(await this.prompts.open({ type: 'REGISTERCONSENT' }))) return;
    insurance?.payCash();
    await this.send();
  }

  async updatePatientInfo(): Promise<void> {
    if (!this.isComplete()) return;
    const { insurance } = this.form.value() ?? {};
    insurance?.stopAsking();
    if (!insurance?.askFirst()) await this.send();
  }

  /** Whether the form can be sent. If not, it shows where something is missing. */
  isComplete(): boolean {
    if (!this.checkRegisterFormDisable()) return true;
    this.isFormNotValid = true;
    this.registerForm?.markAllAsTouched();
    this.showFirstWrong();
    return false;
  }

  protected readonly hasError = (control: AbstractControl): boolean =>
    isRequiredField(control) &&
    ((this.isFormNotValid && !control.value) || (control.invalid && (control.dirty || control.touched)));

  private async sendIfComplete(): Promise<void> {
    if (this.isComplete()) await this.send();
  }

  private async send(): Promise<void> {
    const built = this.form.value();
    if (!built || this.isSent || this.destroyed.destroyed) return;
    this.isSent = true;
    this.isFormNotValid = false;
    const tell = this.failures.unlessTold();
    const withdrawFailures = this.toasts.failuresUntilNow();
    const isHere = this.samePage.fromNow();
    try {
      const sending = this.sender
        .send(this.request(built), built.insurance?.wasInsured)
        .pipe(takeUntilDestroyed(this.destroyed));
      if (!(await firstValueFrom(sending, { defaultValue: undefined }))) return;
      // The host closes without a word, and an earlier try may have failed.
      withdrawFailures();
      this.event.emit('COMPLETE');
    } catch (failure) {
      this.isSent = false;
      const { body } = readFailure(failure);
      const errorInfo = isRecord(body) ? body['error'] : undefined;
      if (this.editPatientObj || !isHere() || !isRecord(errorInfo) || !errorInfo['showErrorLabel']) {
        tell(GENERAL_MESSAGE, failure);
      } else if ((await this.prompts.open({ type: 'REGISTERERROR', errorInfo })) === 'LINKPAT') {
        this.event.emit('LINKPATIENT');
      }
    }
  }

  private request({ start, layout, minimal, insurance, stored }: BuiltForm): PatientRegistrationRequest {
    const values = valuesOf(layout.registerForm);
    if (minimal && stored && isNationalityGuessed(minimal, stored)) delete values['country'];
    return registrationRequest({
      facilityId: start.facilityId,
      values,
      citizen: layout.citizen,
      altIdTypes: layout.altIdTypes,
      lists: start,
      countries: this.countries.getHeldCountries(),
      account: {
        email: this.session.getPersonEmail(),
        mobile: this.session.getPersonMobile(),
        countryCode: this.session.getPersonCountryCode(),
      },
      financialDetails: insurance?.financialDetails,
      patientId: stored && (stored.patient.patientId || stored.patient.uhid),
      patientMobile: stored?.mobile?.national,
    });
  }
}
