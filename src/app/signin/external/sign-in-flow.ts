import { Injectable, inject } from '@angular/core';
import { Failure } from '../../core/http/failure';
import { ShellPort } from '../../core/platform/shell';
import type { SignInOptions, SignInReply, SignInResult } from '../auth/auth.types';
import { silentTokenOf } from '../auth/session-record';
import { SignInService, isSignedIn, needsDeviceCheck } from '../auth/sign-in.service';
import { SiblingApp, type AppGroupInfo } from '../sibling-app';
import { DeviceFlow } from './device-flow';
import { ExternalForms, numberOf } from './external-forms';
import { ExternalState, type ApiState } from './external-state';
import { PasswordFlow } from './password-flow';

/** The sign-in itself: by code, by password, as an administrator, or as the user of a sibling app. */
@Injectable()
export class SignInFlow {
  private readonly state = inject(ExternalState);
  private readonly forms = inject(ExternalForms);
  private readonly devices = inject(DeviceFlow);
  private readonly passwords = inject(PasswordFlow);
  private readonly auth = inject(SignInService);
  private readonly siblingApp = inject(SiblingApp);
  private readonly shell = inject(ShellPort);
  private readonly entries = this.state.apiStates;

  appGroupInfo: AppGroupInfo | undefined;

  /** Decides on the first screen. */
  async checkAppGroupData(): Promise<void> {
    if (this.shell.isIOS()) this.appGroupInfo = await this.siblingApp.checkAppGroupData();
    this.state.changeCurrentState(this.appGroupInfo ? 'APPGRPSIGNIN' : 'CHOOSE');
  }

  verifySignin(): void {
    if (this.state.currentState === 'SIGNINOTP') {
      const values = this.forms.signinOtpForm.group.value;
      return this.signIn(this.entries.verifySignin, { ...numberOf(values), otp: values.otp, txId: values.txid });
    }
    const values = this.forms.signinPassForm.group.value;
    this.signIn(this.entries.verifySignin, { ...numberOf(values), secret: values.password });
  }

  adminSignIn(): void {
    const values = this.forms.adminSigninForm.group.value;
    this.state.dropOwedSignIn();
    this.signIn(this.entries.adminSignin, { ...numberOf(values), secret: values.password, isAdmin: true });
  }

  navigateFromAppToApp(choice: string): void {
    if (choice === 'APPGRPSIGNIN') this.silentAppGrpSignIn();
    else if (choice === 'SKIP') this.state.skipToHomePage();
    else this.state.changeCurrentState('CHOOSE');
  }

  private signIn(entry: ApiState, options: SignInOptions): void {
    this.login(entry, options, (outcome) => {
      if (needsDeviceCheck(outcome)) this.devices.begin(outcome);
      else if (isSignedIn(outcome)) this.postSignin(options);
      else this.state.showFailure(new Failure(200, outcome), entry);
    });
  }

  private postSignin({ secret, isAdmin }: SignInOptions): void {
    this.state.noteSignIn('SSO');
    if (secret && !isAdmin && this.passwords.isWeakPassword(secret)) void this.passwords.showWeakPasswordUpdateModal();
    else this.state.emitNavigate(false, true);
  }

  private silentAppGrpSignIn(): void {
    const { username, password, ssocredentials } = this.appGroupInfo ?? {};
    const token = silentTokenOf(ssocredentials);
    // A provider that lets both apps use the same tokens sends no new ones.
    const silentSignInInfo = token ? { token, ssocredentials, isSilentSignIn: true } : null;
    const entry = this.entries.verifySignin;
    this.login(entry, { durevizId: username, secret: password, silentSignInInfo }, (outcome) => {
      if (!isSignedIn(outcome)) return this.state.showFailure(new Failure(200, outcome), entry);
      this.state.noteSignIn('APPGRPSSO');
      this.state.emitNavigate(false, true);
    });
  }

  private login(entry: ApiState, options: SignInOptions, done: (outcome: SignInReply | SignInResult) => void): void {
    this.state.run(entry, () => this.auth.login({ ...options, external: true, background: true }), done);
  }
}
