import { DestroyRef, inject, signal } from '@angular/core';
import { EMPTY, Subject, catchError, of, switchMap, tap, timer } from 'rxjs';

import { DiscoveryApiService } from '../data/discovery-api.service';
import type { SymptomSearchResult } from '../data/discovery.types';
import type { Speciality } from '../../core/master/master.types';
import { firstOfEach } from '../../core/util/groups';
import type { Loadable, LoadState } from '../../shared/widgets/load-state/load';

const SHORTEST_TEXT = 3;
const QUIET_MS = 1000;

export interface SymptomScope {
  /** Tells the server which search field asks. */
  source(): string;
  facilityId(): string | undefined;
  /** A symptom shows only when one of these treats it. */
  specialities(): Speciality[];
}

/** The symptoms that a search field finds, and the specialities behind the one that was tapped. Make it where `inject` works. */
export class SymptomSearch implements Loadable {
  private readonly api = inject(DiscoveryApiService);
  private readonly texts = new Subject<string>();
  private text = '';

  /** None before a search, and where the server knows none. */
  readonly symptoms = signal<SymptomSearchResult[] | undefined>(undefined);
  /** "loading" from the first letter that counts, before there is a request. */
  private readonly progress = signal<'loading' | 'failed' | 'done'>('done');
  readonly selected = signal<SymptomSearchResult | undefined>(undefined);
  readonly linkedSpecialities = signal<Speciality[]>([]);

  constructor(private readonly scope: SymptomScope) {
    const running = this.texts.pipe(switchMap((text) => this.ask(text))).subscribe();
    inject(DestroyRef).onDestroy(() => running.unsubscribe());
  }

  /** Asks once the patient has stopped typing; only the latest text counts. */
  search(text: string): void {
    this.text = text;
    this.texts.next(text);
  }

  state(): LoadState {
    const progress = this.progress();
    if (progress !== 'done') return progress;
    return this.symptoms()?.length ? 'content' : 'empty';
  }

  load(): void {
    this.search(this.text);
  }

  choose(symptom: SymptomSearchResult, among = this.scope.specialities()): void {
    const ids = treatedBy(symptom);
    const linked = among.filter(({ specialityId }) => ids.includes(specialityId));
    this.linkedSpecialities.set(firstOfEach(linked, ({ specialityId }) => specialityId));
    this.selected.set(symptom);
  }

  /** Back from the specialities to what was found. */
  deselect(): void {
    this.selected.set(undefined);
  }

  clear(): void {
    this.deselect();
    this.search('');
  }

  private ask(text: string) {
    if (text.length < SHORTEST_TEXT) {
      this.progress.set('done');
      this.symptoms.set(undefined);
      return EMPTY;
    }
    this.progress.set('loading');
    const facilityId = this.scope.facilityId();
    return timer(QUIET_MS).pipe(
      switchMap(() => this.api.getSymptomsBySearch(text, facilityId, this.scope.source())),
      tap(({ symptomes }) => {
        this.symptoms.set(symptomes?.length ? symptomes.filter((one) => this.canShowSymptomSpec(one)) : undefined);
        this.progress.set('done');
      }),
      // What was found before stays.
      catchError(() => of(this.progress.set('failed'))),
    );
  }

  private canShowSymptomSpec(symptom: SymptomSearchResult): boolean {
    const ids = treatedBy(symptom);
    return this.scope.specialities().some(({ specialityId }) => ids.includes(specialityId));
  }
}

function treatedBy(symptom: SymptomSearchResult): string[] {
  return symptom.conceptControls?.controls?.applicableSpecialities ?? [];
}
