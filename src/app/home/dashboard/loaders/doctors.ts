import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import { PatientFacilitiesService } from '../../../core/requests/patient-facilities.service';
import { Load } from '../../../shared/widgets/load-state/load';
import { DashboardState } from '../dashboard.state';
import { isOffered } from '../render/element-rules';

/** Fetches the doctors seen before, for their card. */
@Injectable()
export class DoctorsLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly facilities = inject(PatientFacilitiesService);

  /** Only how it went: the list is the dashboard's. */
  readonly visits = new Load(
    () =>
      this.facilities
        .getRecentPractitioners({ isBackgroundProcess: true })
        .pipe(tap((list) => (this.dashboard.recentlyConsultAppts = list))),
    () => false,
  );

  get isOffered(): boolean {
    return isOffered('CONSULTAGAINAPPTS', this.dashboard);
  }

  /** No list has arrived, and none is on its way. */
  get isStale(): boolean {
    return this.visits.state() !== 'content' && !this.visits.busy();
  }

  getRecentlyConsultedAppts(): void {
    if (this.isOffered) this.visits.refresh();
  }
}
