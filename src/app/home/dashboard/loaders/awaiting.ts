import { DestroyRef, Injectable, Injector, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, defer, forkJoin, map, of, switchMap, tap, type Observable } from 'rxjs';
import { AppointmentIndex } from '../../../visits/appointments/appointment-index';
import { LinkedPatients } from '../../../core/session/linked-patients';
import type { LinkedPatient } from '../../../core/session/session.types';
import { Load } from '../../../shared/widgets/load-state/load';
import { DashboardState } from '../dashboard.state';
import { isOffered } from '../render/element-rules';

/** What the family has still to book: services of its packages, and those that doctors recommend; and who holds which package. */
@Injectable()
export class AwaitingLoader {
  private readonly dashboard = inject(DashboardState);
  private readonly family = inject(LinkedPatients);
  private readonly index = inject(AppointmentIndex);
  private readonly injector = inject(Injector);
  private readonly destroyed = inject(DestroyRef);

  /** The index's count of changes, and the family, when the last load began. */
  private loadedAt: number | undefined;
  private loadedFor: LinkedPatient[] | undefined;

  /** Only how it went: the list is the dashboard's. */
  readonly services = new Load(
    () =>
      defer(() =>
        Promise.all([
          import('../../../packages/data/awaiting-services'),
          import('../../../clinic-services/data/unbilled-visits'),
        ]),
      ).pipe(
        switchMap(([packages, visits]) =>
          forkJoin([
            this.part(this.injector.get(packages.AwaitingServices).load()),
            this.part(this.injector.get(visits.UnbilledVisits).load()),
          ]),
        ),
        tap((parts) => {
          const lost = parts.find((part) => part.failure);
          if (!lost || !this.dashboard.actionsList.length)
            this.dashboard.actionsList = parts.flatMap(({ list }) => list);
          if (lost) throw lost.failure;
        }),
      ),
    () => false,
  );

  get isOffered(): boolean {
    return isOffered('AWAITINGLISTAPPTS', this.dashboard);
  }

  /** No list has arrived and none is on its way, or an appointment or the family has changed since. */
  get isStale(): boolean {
    const hasChanged = this.loadedAt !== this.index.changeCount || this.loadedFor !== this.dashboard.linkedPatients;
    return hasChanged || (this.isOffered && this.services.state() !== 'content' && !this.services.busy());
  }

  load(): void {
    this.getMyPackages();
    this.getAwaitingActionList();
  }

  getAwaitingActionList(): void {
    this.loadedAt = this.index.changeCount;
    this.loadedFor = this.dashboard.linkedPatients;
    if (this.isOffered) this.services.refresh();
  }

  /** The service keeps the list for the patient chooser. */
  getMyPackages(): void {
    const patientIds = this.family.getNumbers();
    defer(() => import('../../../packages/data/package.service'))
      .pipe(
        switchMap((m) => this.injector.get(m.PackageService).getPackages({ patientIds, status: 'A' }, true)),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe({ error: () => undefined });
  }

  /** One list that can't be had doesn't hide the other. */
  private part(load: Observable<object[]>): Observable<{ list: object[]; failure?: unknown }> {
    return load.pipe(
      map((list) => ({ list })),
      catchError((failure: unknown) => of({ list: [], failure })),
    );
  }
}
