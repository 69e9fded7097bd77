import { Injectable, inject } from '@angular/core';
import { DeviceInfoService } from '../../core/device/device-info.service';
import { LanguageService } from '../../core/language/language.service';
import type { SignInReply, SignInResult } from '../auth/auth.types';
import { ExternalProfileService, generateUpdateProfileParams } from '../../core/requests/external-profile.service';
import type { ProfileUpdate } from '../../core/requests/external-profile.service';
import { SignInService } from '../auth/sign-in.service';
import { ExternalForms, fill } from './external-forms';
import { ExternalState } from './external-state';

const MISMATCH = { specialErrorType: 'MISMATCHEMAIL', message: 'ERROR#CONTENT#MESSAGE#MISMATCHEMAIL' };
const NO_TRIES_LEFT = {
  specialErrorType: 'EMAILMISMATCHCOUNT',
  errorLabel: {
    header: 'ERROR#MODAL#HEADER#EMAILMISMATCHCOUNT',
    icon: 'alert-circle-outline',
    color: 'warning',
    message: 'ERROR#CONTENT#MESSAGE#EMAILMISMATCHCOUNT',
  },
};

function maskEmail(address: string): string {
  const [name, domain = ''] = address.split('@');
  return `${name.slice(0, 1)}****${name.slice(-1)}@${domain}`;
}

/** A device that the account doesn't know gets its session only once the account's e-mail address has been typed. */
@Injectable()
export class DeviceFlow {
  private readonly state = inject(ExternalState);
  private readonly form = inject(ExternalForms).verifyDeviceForm;
  private readonly auth = inject(SignInService);
  private readonly profile = inject(ExternalProfileService);
  private readonly deviceInfo = inject(DeviceInfoService);
  private readonly language = inject(LanguageService);
  private readonly entry = this.state.apiStates.verifyDevice;

  private verificationPayload: SignInResult | null = null;

  constructor() {
    this.state.screenShown$.subscribe((state) => {
      if (state !== 'VERIFYDEVICE') this.verificationPayload = null;
    });
  }

  begin(result: SignInResult): void {
    const email = result.success.userInfo?.email;
    // There is nothing to compare with.
    if (!email) return this.state.handleSpecialErrorCase({}, this.entry);
    this.verificationPayload = result;
    fill(this.form, { actemail: email, maskedEmail: maskEmail(email) });
    this.state.changeCurrentState('VERIFYDEVICE');
  }

  verifyDevice(): void {
    const result = this.verificationPayload;
    if (!result) return;
    const { email, actemail, checkCount } = this.form.group.value;
    if (checkCount <= 0) return this.state.handleSpecialErrorCase(NO_TRIES_LEFT, this.entry);
    if (email !== actemail) {
      fill(this.form, { checkCount: checkCount - 1 });
      return this.state.handleSpecialErrorCase(MISMATCH, this.entry);
    }
    const username = result.success.userInfo?.username;
    this.state.run(
      this.entry,
      () => this.profile.updateUserProfile(this.withThisDevice(result.success), username, true, true, 'DEVICEUPDATE'),
      () => {
        this.verificationPayload = null;
        this.auth.postSignin(result);
        this.state.noteSignIn('SSO');
        this.state.emitNavigate(false, true);
      },
    );
  }

  private withThisDevice({ userInfo = {}, ssocredentials, payload }: SignInReply): ProfileUpdate {
    const devices = [...String(userInfo.deviceID ?? '').split('|'), this.deviceInfo.getDeviceInfo()?.uuid];
    return generateUpdateProfileParams(userInfo, {
      locale: this.language.getCurrentLanguage(),
      device_ids: devices.filter(Boolean).join('|'),
      additionalHeaders: { access_token: ssocredentials?.access_token, user_token: payload?.credentials?.token },
    });
  }
}
