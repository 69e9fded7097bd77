import { Injectable, inject } from '@angular/core';
import { CashPatientCheckService } from '../../booking/data/cash-patient-check.service';
import { DashboardState } from './dashboard.state';

/** What the home page may ask of the patient once it has settled, one thing after the other. */
@Injectable()
export class TourDecision {
  private readonly state = inject(DashboardState);
  private readonly cashCheck = inject(CashPatientCheckService);

  private isCheckedForCashPatient = false;

  /** There is no tour to offer, so what follows it comes at once. */
  startAppTour(): void {
    this.initCheckCashPatient();
  }

  private initCheckCashPatient(): void {
    if (!this.state.isLoggedIn || !this.state.linkedPatients.length || this.isCheckedForCashPatient) return;
    this.isCheckedForCashPatient = true;
    void this.cashCheck.checkForCashPatients(() => this.state.isOnHome());
  }
}
