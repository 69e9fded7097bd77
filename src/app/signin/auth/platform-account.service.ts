import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { DeviceInfoService } from '../../core/device/device-info.service';
import type { ApiResponse } from '../../core/http/api-response.types';
import { expects, isAnswer } from '../../core/http/expects';
import { PublicApi } from '../../core/http/platform-api';

export interface PinReset {
  countryCode: string;
  mobile: string;
  otp: string;
  pin: string;
}

/** The status may be any word, but one for a failure. */
const CODE_ON_ITS_WAY = expects.bare<ApiResponse>((reply) => isAnswer(reply) && !/^fail/i.test(reply.status ?? ''));

/** Codes and PINs of the platform's own accounts. */
@Injectable({ providedIn: 'root' })
export class PlatformAccountService {
  private readonly api = inject(PublicApi);
  private readonly deviceInfo = inject(DeviceInfoService);

  sendOTP(countryCode: string, mobile: string): Observable<ApiResponse<unknown>> {
    const body = { mobile, countryCode, deviceInfo: this.deviceInfo.generateDeviceInfo() };
    return this.api.ask('/security/sendOtp', body, CODE_ON_ITS_WAY);
  }

  resetPin(form: PinReset): Observable<ApiResponse<unknown>> {
    return this.api.ask('/security/resetpin', { ...form, localeCode: 'en' }, expects.whole(expects.success()));
  }
}
