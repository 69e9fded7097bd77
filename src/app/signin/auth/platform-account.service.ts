import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { DeviceInfoService } from '../../core/device/device-info.service';
import { environment } from '../../core/environment';
import type { ApiResponse } from '../../core/http/api-response.types';
import { failWithText } from './auth-error';

export interface PinReset {
  countryCode: string;
  mobile: string;
  otp: string;
  pin: string;
}

/** Codes and PINs of the platform's own accounts. Each operation yields any reply, or fails as a sign-in does. */
@Injectable({ providedIn: 'root' })
export class PlatformAccountService {
  private readonly http = inject(HttpClient);
  private readonly deviceInfo = inject(DeviceInfoService);

  sendOTP(countryCode: string, mobile: string): Observable<ApiResponse<unknown>> {
    return this.post('/security/sendOtp', { mobile, countryCode, deviceInfo: this.deviceInfo.generateDeviceInfo() });
  }

  resetPin(form: PinReset): Observable<ApiResponse<unknown>> {
    return this.post('/security/resetpin', { ...form, localeCode: 'en' });
  }

  private post(path: string, body: object): Observable<ApiResponse<unknown>> {
    return this.http.post<ApiResponse<unknown>>(environment.API_URL + path, body).pipe(failWithText());
  }
}
