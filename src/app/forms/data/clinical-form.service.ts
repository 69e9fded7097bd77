import { Injectable, inject } from '@angular/core';
import { type Observable, map, of } from 'rxjs';

import { orNothing } from '../../core/http/empty-error';
import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import type { ClinicalForm } from '../model/form.types';

/** A directive with the forms that it holds. */
export interface FormDirective {
  directiveCode: string;
  concepts?: ClinicalForm[];
}

/** The latest result of a measurement that a field repeats. */
export interface RecentParamValue {
  /** A field's `domainCode`. */
  masterCode: string;
  /** "Y" for a number. */
  isNumeric?: string;
  resultNum?: number;
  resultText?: string;
}

export interface CancelledEvent {
  eventId: number;
  conceptCode?: string;
  ioChart: boolean;
  note: boolean;
  patientId?: string;
}

/** What clinical forms ask of the platform. */
@Injectable({ providedIn: 'root' })
export class ClinicalFormService {
  private readonly api = inject(PlatformApi);
  /** Directives by facility, directive and form. Forms are filled in place: fill a copy. */
  private readonly directives = new Map<string, FormDirective>();

  /** Stores one file of a form, the part "upload" of the body. */
  uploadFiles(body: FormData, query: Record<string, string>): Observable<{ filePath: string }> {
    const path = `/workflow/uploadImage?${new URLSearchParams(query)}`;
    return this.api.ask(
      path,
      body,
      expects.bare<{ filePath: string }>(({ filePath }) => filePath),
    );
  }

  /** Nothing on failure; an empty list when there are none. */
  getRecentParams(codes: string[], patientId: string): Observable<RecentParamValue[]> {
    return this.api
      .ask('/catalogs/getRecentParams', { codes, patientId }, expects.listOrBare<RecentParamValue>())
      .pipe(orNothing());
  }

  /** Fails when it can't be had; `null` when the facility has no such form. */
  getConceptControls(facilityId: string, directiveCode: string, conceptCode: string): Observable<FormDirective | null> {
    const request = { facilityId, directiveCode, conceptCode };
    const key = JSON.stringify(Object.values(request).map(String));
    const known = this.directives.get(key);
    if (known) return of(known);
    const expected = expects.bare<{ directives: FormDirective[] }>(({ directives }) => Array.isArray(directives));
    return this.api.ask('/catalogs/getConceptControls', request, expected).pipe(
      map(({ directives: [first] }) => {
        if (!first?.concepts?.length) return null;
        this.directives.set(key, first);
        return first;
      }),
    );
  }

  /** Takes a message back. */
  cancelEvent(event: CancelledEvent): Observable<unknown> {
    return this.api.ask('/events/cancelEvent', event, expects.success());
  }
}
