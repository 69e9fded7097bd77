import { Injectable } from '@angular/core';

/** Who is using the app, for the tags of crash reports. */
@Injectable({ providedIn: 'root' })
export class CrashContext {
  private userId: string | undefined;
  private mobile: string | undefined;
  private countryCode: string | undefined;
  private patientId: string | null | undefined;
  private skipList: string[] | undefined;

  setUserId(id: string): void {
    this.userId = id;
  }
  getUserId(): string | undefined {
    return this.userId;
  }

  setPhoneAndCountry(mobile: string | undefined, countryCode: string | undefined): void {
    this.mobile = mobile;
    this.countryCode = countryCode;
  }
  getMobile(): string | undefined {
    return this.mobile;
  }
  /** No page uses it yet. */
  getCountryCode(): string | undefined {
    return this.countryCode;
  }

  /** Null when the choice of a patient is cleared. */
  setPatientId(uhid: string | null): void {
    this.patientId = uhid;
  }
  getPatientId(): string | null | undefined {
    return this.patientId;
  }

  /** Sign-out: the next person's failures must not carry the last one's name. */
  forgetPerson(): void {
    this.userId = this.mobile = this.countryCode = this.patientId = undefined;
  }

  /** Names of errors that are not reported. */
  setReportSkipList(names: string[]): void {
    this.skipList = names;
  }
  getReportSkipList(): string[] | undefined {
    return this.skipList;
  }
}
