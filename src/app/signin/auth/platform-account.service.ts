import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { DeviceInfoService } from '../../core/device/device-info.service';
import type { ApiResponse } from '../../core/http/api-response.types';
import { expects } from '../../core/http/expects';
import { PublicApi } from '../../core/http/platform-api';

export interface PinReset {
  countryCode: string;
  mobile: string;
  otp: string;
  pin: string;
}

/** Codes and PINs of the platform's own accounts. */
@Injectable({ providedIn: 'root' })
export class PlatformAccountService {
  private readonly api = inject(PublicApi);
  private readonly deviceInfo = inject(DeviceInfoService);

  sendOTP(countryCode: string, mobile: string): Observable<ApiResponse<unknown>> {
    return this.step('/security/sendOtp', { mobile, countryCode, deviceInfo: this.deviceInfo.generateDeviceInfo() });
  }

  resetPin(form: PinReset): Observable<ApiResponse<unknown>> {
    return this.step('/security/resetpin', { ...form, localeCode: 'en' });
  }

  private step(path: string, body: object): Observable<ApiResponse<unknown>> {
    return this.api.ask(path, body, expects.whole(expects.success()));
  }
}
