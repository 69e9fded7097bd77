import {
  Component,
  DestroyRef,
  Injector,
  type OnInit,
  inject,
  input,
  output,
  runInInjectionContext,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { AbstractControl, UntypedFormGroup } from '@angular/forms';
import { type Observable, filter, firstValueFrom, forkJoin, map, of } from 'rxjs';

import { DATE_FORMAT_ISO, SELF_RELATION } from '../../core/constants/codes';
import { isRecord } from '../../core/http/expects';
import { readFailure } from '../../core/http/failure';
import { FailureNotices } from '../../core/http/failure-notices';
import { PermissionService } from '../../core/permissions/permission.service';
import { CountriesService } from '../../core/requests/countries.service';
import { LinkedPatients } from '../../core/session/linked-patients';
import { SessionStore } from '../../core/session/session.store';
import type { LinkedPatient } from '../../core/session/session.types';
import { ProviderSettings } from '../../core/settings/provider-settings';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import { Toasts } from '../../core/ui/toasts';
import { getMoment } from '../../core/util/dates';
import { Prompts } from '../../prompt/prompts';
import { isRequiredField } from '../../shared/forms/form-builder.service';
import type { ControlSpec, FormLayout } from '../../shared/forms/form-definition';
import { GeneratedFormComponent } from '../../shared/forms/generated-form.component';
import { Load } from '../../shared/widgets/load-state/load';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import {
  type StoredDetails,
  StoredDetailsService,
  fillFromStored,
  hideWhatIsComplete,
  isNationalityGuessed,
} from './edit-fill';
import { InsuranceSteps } from './insurance-steps';
import { type MinimalDefaults, MinimalForm } from './minimal-form';
import type { LayoutStart, RegistrationLayout, RegistrationLists } from './registration-layout';
import { RegistrationListsService } from './registration-lists';
import { type PatientRegistrationRequest, registrationRequest, valuesOf } from './registration-request';
import { RegistrationSender } from './registration-sender';

export interface RegistrationParams {
  /** Without one, the default facility for registration. */
  facilityId?: string | null;
  /** The patient to edit. */
  patientInfo?: LinkedPatient;
  /** Asks only for what the edited patient lacks. */
  showMissingMandatoryParams?: boolean;
}

export type RegistrationEvent = 'COMPLETE' | 'LINKPATIENT';

interface BuiltForm {
  start: LayoutStart;
  layout: RegistrationLayout;
  /** Of the minimal form only. */
  minimal?: MinimalForm;
  insurance?: InsuranceSteps;
  stored?: StoredDetails;
}

const YEARS_AHEAD = 100;

/** Registers a member of the family, or edits one. Its host draws the buttons. */
@Component({
  selector: 'app-register-patient',
  imports: [GeneratedFormComponent, LoadStateComponent],
  providers: [RegistrationSender],
  template: `
    <app-load-state [of]="form" failedText="ERRORMODAL#OOPS#SUBHEADER#MSG">
      @if (form.value(); as built) {
        <app-generated-form
          idPrefix="REFPATREG"
          [form]="built.layout.registerForm"
          [definition]="built.layout.register"
          [hasError]="hasError"
          [disableDefaultDate]="disableDefaultDate"
          [hideSelfRelation]="hideSelfRelation"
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
  private readonly lists = inject(RegistrationListsService);
  private readonly storedDetails = inject(StoredDetailsService);
  private readonly sender = inject(RegistrationSender);
  private readonly countries = inject(CountriesService);
  private readonly linkedPatients = inject(LinkedPatients);
  private readonly session = inject(SessionStore);
  private readonly settings = inject(ProviderSettings);
  private readonly permission = inject(PermissionService);
  private readonly prompts = inject(Prompts);
  private readonly failures = inject(FailureNotices);
  private readonly toasts = inject(Toasts);
  private readonly translate = inject(TranslatePipe);
  private readonly injector = inject(Injector);
  private readonly destroyed = inject(DestroyRef);

  /** Read once. */
  readonly params = input.required<RegistrationParams>();
  readonly event = output<RegistrationEvent>();

  editPatientObj: LinkedPatient | undefined;

  protected readonly form = new Load(() => this.build());
  protected readonly disableDefaultDate = !!this.permission.canViewOption('CLEARDEFAULTDOBONREGISTER');
  protected hideSelfRelation = false;

  private facilityId = '';
  private isFormNotValid = false;
  /** A request is under way, or has succeeded and the host is leaving. */
  private isSent = false;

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
    const { facilityId, patientInfo } = this.params();
    this.facilityId = facilityId || (this.settings.getDefaultFacilityForRegistration() ?? '');
    this.editPatientObj = patientInfo;
    this.hideSelfRelation = this.linkedPatients
      .getALlLinkedPatients()
      .some(
        ({ relationshiptype, personid }) => relationshiptype === SELF_RELATION && personid !== patientInfo?.personid,
      );
    this.form.load();
  }

  checkRegisterFormDisable(): boolean {
    return !this.registerForm?.valid;
  }

  async initRegister(): Promise<void> {
    if (this.isSent) return;
    if (this.checkRegisterFormDisable()) {
      this.isFormNotValid = true;
      void this.toasts.presentToast(this.translate.transform('REGISTER#MESSAGE#ERROR#MANDATORYFIELDS'));
    } else if (await this.prompts.open({ type: 'REGISTERCONSENT' })) {
      await this.send();
    }
  }

  updatePatientInfo(): Promise<void> {
    return this.send({ offersLink: false });
  }

  protected readonly hasError = (control: AbstractControl): boolean =>
    isRequiredField(control) &&
    ((this.isFormNotValid && !control.value) || (control.invalid && (control.dirty || control.touched)));

  /** Editing always uses the minimal form: the long one can't be filled in from a patient's record. */
  private build(): Observable<BuiltForm> {
    const lists = this.lists.load(this.facilityId);
    const patient = this.editPatientObj;
    return forkJoin([lists, patient ? this.storedDetails.load(patient) : of(undefined)]).pipe(
      filter(([{ registerDetails }]) => registerDetails.some(({ child }) => child.length)),
      map(([all, stored]) => runInInjectionContext(this.injector, () => this.buildMinimal(all, stored))),
    );
  }

  private buildMinimal(lists: RegistrationLists, stored: StoredDetails | undefined): BuiltForm {
    const start = this.startWith(lists);
    const minimal = new MinimalForm(start, this.defaults());
    if (stored) fillFromStored(minimal, stored);
    if (stored && this.params().showMissingMandatoryParams) hideWhatIsComplete(minimal);
    const heldPolicies = stored?.billingGroups.filter(({ settlememtInd }) => settlememtInd === 'X') ?? [];
    const insurance = new InsuranceSteps(minimal, heldPolicies, () => this.send());
    return { start, layout: minimal, minimal, insurance, stored };
  }

  private startWith(lists: RegistrationLists): LayoutStart {
    return {
      ...lists,
      facilityId: this.facilityId,
      curDate: getMoment().format(DATE_FORMAT_ISO),
      maxDate: getMoment().add(YEARS_AHEAD, 'years').format(DATE_FORMAT_ISO),
    };
  }

  private defaults(): MinimalDefaults {
    const { hideSelfRelation } = this;
    const isFirst = !this.linkedPatients.getALlLinkedPatients().length;
    const isSelf = isFirst || (this.permission.canViewOption('AUTOSELFWHENNOSELF') && !hideSelfRelation);
    return {
      gender: this.permission.canViewOption('CLEARDEFAULTGENDERONREGISTER') ? '' : 'M',
      relationship: isSelf ? SELF_RELATION : '',
      hideSelfRelation,
    };
  }

  private async send({ offersLink = true } = {}): Promise<void> {
    const built = this.form.value();
    if (!built || this.isSent || this.destroyed.destroyed) return;
    this.isSent = true;
    this.isFormNotValid = false;
    const tell = this.failures.unlessTold();
    try {
      const sending = this.sender.send(this.request(built)).pipe(takeUntilDestroyed(this.destroyed));
      if (await firstValueFrom(sending, { defaultValue: undefined })) this.event.emit('COMPLETE');
    } catch (failure) {
      this.isSent = false;
      const { body } = readFailure(failure);
      const errorInfo = isRecord(body) ? body['error'] : undefined;
      if (!offersLink || !isRecord(errorInfo) || !errorInfo['showErrorLabel']) {
        tell('ERRORMODAL#OOPS#SUBHEADER#MSG', failure);
      } else if ((await this.prompts.open({ type: 'REGISTERERROR', errorInfo })) === 'LINKPAT') {
        this.event.emit('LINKPATIENT');
      }
    }
  }

  private request({ start, layout, minimal, insurance, stored }: BuiltForm): PatientRegistrationRequest {
    const values = valuesOf(layout.registerForm);
    if (minimal && stored && isNationalityGuessed(minimal, stored)) delete values['country'];
    return registrationRequest({
      facilityId: this.facilityId,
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
