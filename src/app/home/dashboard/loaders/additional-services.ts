import { Injectable, inject } from '@angular/core';
import { tap } from 'rxjs';
import type { ClinicServiceDirective } from '../../../clinic-services/data/clinic-service.types';
import { serviceGroups } from '../../../clinic-services/data/service-groups';
import { ExpressClinicsService } from '../../../core/requests/express-clinics.service';
import { Load } from '../../../shared/widgets/load-state/load';
import { DashboardState } from '../dashboard.state';

/** Fetches what the clinics offer without a doctor's visit. */
@Injectable()
export class AdditionalServicesLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly requests = inject(ExpressClinicsService);

  /** The whole list; its groups are the dashboard's. */
  readonly services = new Load(() =>
    this.requests
      .getAdditionalServices<ClinicServiceDirective>(null, true)
      .pipe(tap((list) => (this.dashboard.additionalServices = serviceGroups(list)))),
  );
}
