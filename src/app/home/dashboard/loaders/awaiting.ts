import { DestroyRef, Injectable, Injector, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { defer, map, switchMap, tap } from 'rxjs';
import { AppointmentIndex } from '../../../booking/data/appointment-index';
import { isRecord } from '../../../core/http/expects';
import type { DirectiveConcept } from '../../../core/master/master.types';
import { PackageCatalogue } from '../../../core/master/package-catalogue';
import { SmallRequestsService } from '../../../core/requests/small-requests.service';
import { LinkedPatients } from '../../../core/session/linked-patients';
import type { LinkedPatient } from '../../../core/session/session.types';
import { Load } from '../../../shared/widgets/load-state/load';
import { DashboardState } from '../dashboard.state';

/** A service of a package that waits to be booked. */
interface AwaitingServiceAction {
  patientId: string;
  serviceInd?: string;
  packageCode?: string;
  actionType?: 'PACKSUBSERVICE';
  _icon?: string;
  _patientObj?: LinkedPatient;
  packageInfo?: { packageObject: DirectiveConcept };
}

const ICONS: Partial<Record<string, string>> = { LB: 'LAB', RD: 'RAD' };

/** What the family's packages have left: the services to be booked next, and who holds which package. */
@Injectable()
export class AwaitingLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly family = inject(LinkedPatients);
  private readonly requests = inject(SmallRequestsService);
  private readonly catalogue = inject(PackageCatalogue);
  private readonly index = inject(AppointmentIndex);
  private readonly injector = inject(Injector);
  private readonly destroyed = inject(DestroyRef);

  /** The index's count of changes, and the family, when the last load began. */
  private loadedAt: number | undefined;
  private loadedFor: LinkedPatient[] | undefined;

  /** Only how it went: the list is the dashboard's. */
  readonly services = new Load(
    () =>
      this.requests.getAwaitingActionList<AwaitingServiceAction>({ patientIds: this.patientIds() }, true).pipe(
        map((entries) => entries.filter(isRecord).map((entry) => this.describe(entry))),
        tap((entries) => (this.dashboard.actionsList = entries)),
      ),
    () => false,
  );

  get isOffered(): boolean {
    return this.dashboard.isLoggedIn && this.dashboard.hasCard('AWAITINGLISTAPPTS');
  }

  /** No list has arrived and none is on its way, or an appointment or the family has changed since. */
  get isStale(): boolean {
    const hasChanged = this.loadedAt !== this.index.changeCount || this.loadedFor !== this.dashboard.linkedPatients;
    return hasChanged || (this.isOffered && this.services.state() !== 'content' && !this.services.busy());
  }

  load(): void {
    this.loadedAt = this.index.changeCount;
    this.loadedFor = this.dashboard.linkedPatients;
    this.getMyPackages();
    if (this.isOffered) this.services.refresh();
  }

  /** The service keeps the list for the patient chooser. */
  private getMyPackages(): void {
    defer(() => import('../../../packages/data/package.service'))
      .pipe(
        switchMap((m) =>
          this.injector.get(m.PackageService).getPackages({ patientIds: this.patientIds(), status: 'A' }, true),
        ),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe({ error: () => undefined });
  }

  private patientIds(): string[] {
    return this.family.getLinkedPatients(null, true).map(({ uhid }) => uhid);
  }

  private describe(entry: AwaitingServiceAction): AwaitingServiceAction {
    const concept = this.catalogue.getAllPackageConcepts().find(({ code }) => code === entry.packageCode);
    return {
      ...entry,
      actionType: 'PACKSUBSERVICE',
      _icon: ICONS[entry.serviceInd ?? ''] ?? 'CONSULT',
      _patientObj: this.family.getPatientDetail(entry.patientId),
      ...(concept && { packageInfo: { packageObject: { ...concept } } }),
    };
  }
}
