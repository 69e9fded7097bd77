import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { tap } from 'rxjs';
import { PatientFacilitiesService } from '../../../core/requests/patient-facilities.service';
import { SmallRequestsService } from '../../../core/requests/small-requests.service';
import { FlowValues } from '../../../core/settings/flow-values';
import { Load } from '../../../shared/widgets/load-state/load';
import { DashboardState } from '../dashboard.state';

/** Fetches the doctors seen before, for their card, and the names of sub-specialities, for the slot page. */
@Injectable()
export class DoctorsLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly facilities = inject(PatientFacilitiesService);
  private readonly requests = inject(SmallRequestsService);
  private readonly flowValues = inject(FlowValues);
  private readonly destroyed = inject(DestroyRef);

  /** Only how it went: the list is the dashboard's. */
  readonly visits = new Load(
    () =>
      this.facilities
        .getRecentPractitioners({ isBackgroundProcess: true })
        .pipe(tap((list) => (this.dashboard.recentlyConsultAppts = list))),
    () => false,
  );

  /** A guest has seen nobody, and a card within another element isn't filled. */
  get isOffered(): boolean {
    return this.dashboard.isLoggedIn && this.dashboard.hasCard('CONSULTAGAINAPPTS');
  }

  /** No list has arrived, and none is on its way. */
  get isStale(): boolean {
    return this.visits.state() !== 'content' && !this.visits.busy();
  }

  getRecentlyConsultedAppts(): void {
    if (this.isOffered) this.visits.refresh();
  }

  listCodeForSubSpeciality(): void {
    if (this.flowValues.getListCodeForSubspecs()) return;
    this.requests
      .getListCode('SUBSPECS')
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({ next: (reply) => this.flowValues.setListCodeForSubspecs(reply), error: () => undefined });
  }
}
