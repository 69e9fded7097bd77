import { Injectable, inject } from '@angular/core';
import type { ApiResponse } from '../http/api-response.types';
import { SessionStore } from '../session/session.store';

/** What one flow leaves for the pages of the next, in memory only. */
@Injectable({ providedIn: 'root' })
export class FlowValues {
  private healthPackage: unknown = null;
  private apptType = '';
  private slotRefresh = false;
  private subSpecialityCodes: ApiResponse | undefined;
  private initViewAfterSignUp = false;

  constructor() {
    inject(SessionStore).sessionCleared$.subscribe(() => this.forgetPerson());
  }

  /** The health package chosen last. */
  getSelectedHealthPackage<T>(): T | null {
    return this.healthPackage as T | null;
  }
  setSelectedHealthPackage(chosen: unknown): void {
    this.healthPackage = chosen;
  }

  /** Appointment type chosen on the home dashboard. */
  getApptType(): string {
    return this.apptType;
  }
  setApptType(type: string): void {
    this.apptType = type;
  }
  clearApptType(): void {
    this.apptType = '';
  }

  /** The slot list must be fetched again. */
  getSlotRefresh(): boolean {
    return this.slotRefresh;
  }
  setSlotRefresh(flag: boolean): void {
    this.slotRefresh = flag;
  }

  /** Fetched once by the home dashboard. */
  getListCodeForSubspecs(): ApiResponse | undefined {
    return this.subSpecialityCodes;
  }
  setListCodeForSubspecs(reply: ApiResponse | undefined): void {
    this.subSpecialityCodes = reply;
  }

  /** The dashboard shows its notice after a sign-up, once. */
  getInitViewAfterSignUp(): boolean {
    return this.initViewAfterSignUp;
  }
  setInitViewAfterSignUp(flag: boolean): void {
    this.initViewAfterSignUp = flag;
  }

  private forgetPerson(): void {
    this.healthPackage = null;
    this.initViewAfterSignUp = false;
  }
}
