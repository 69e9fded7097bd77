import { Injectable, inject } from '@angular/core';
import { type Observable, map, of } from 'rxjs';

import type { AlertItem } from '../../data/alert.types';
import type { UnbilledEncounter } from '../../../clinic-services/data/clinic-service.types';
import { RecommendedFlowStore } from '../../../clinic-services/data/recommended-flow.store';
import { RecommendedStart } from '../../../clinic-services/data/recommended-start';
import { UnbilledVisits } from '../../../clinic-services/data/unbilled-visits';
import type { AlertWay, AlertOpening } from './alert-way';

const NAMED_BY = ['encounterId', 'facilityId', 'patientId'] as const;

/** To what a doctor has recommended at the visit that the alert names. */
@Injectable({ providedIn: 'root' })
export class RecommendedWay implements AlertWay {
  private readonly flow = inject(RecommendedFlowStore);
  private readonly visits = inject(UnbilledVisits);
  private readonly start = inject(RecommendedStart);

  /** The list that home has loaded may be older than the visit. */
  find({ notificationContentSrc: source = {} }: AlertItem): Observable<AlertOpening> {
    if (!NAMED_BY.every((field) => source[field])) return of(undefined);
    const isMeant = (visit: UnbilledEncounter) =>
      NAMED_BY.every((field) => String(visit[field]) === String(source[field]));
    const held = this.flow.getEncounterList().find(isMeant);
    const found = held ? of(held) : this.visits.load(false).pipe(map((visits) => visits.find(isMeant)));
    return found.pipe(map((visit) => visit && (() => this.start.initBookDrrecommendedService(visit))));
  }
}
