import { Injectable, inject } from '@angular/core';
import { type Observable, map, of } from 'rxjs';

import { orNothing } from '../../core/http/empty-error';
import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import type { ClinicalForm, DirectiveFlags } from '../model/form.types';
import { UserCatalogs, flagsOf } from './user-catalogs';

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

/** What was recorded earlier with one form. */
export interface RecordedNote {
  directiveCode: string;
  conceptCode: string;
  conceptName: string;
  [field: string]: unknown;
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
  private readonly catalogs = inject(UserCatalogs);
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
      .ask('/catalogs/getRecentParams', { codes, patientId }, expects.orBare(expects.listOrNone<RecentParamValue>()))
      .pipe(orNothing());
  }

  /** Fails when it can't be had; `null` when the facility has no such form. */
  getConceptControls(facilityId: string, directiveCode: string, conceptCode: string): Observable<FormDirective | null> {
    const request = { facilityId, directiveCode, conceptCode };
    const key = JSON.stringify(Object.values(request).map(String));
    const known = this.directives.get(key);
    if (known) return of(known);
    // Without a list there are none, if the server says so.
    const expected = expects.bare<{ status?: string; directives?: FormDirective[] }>(({ status, directives }) =>
      directives ? Array.isArray(directives) : status === 'SUCCESS',
    );
    return this.api.ask('/catalogs/getConceptControls', request, expected).pipe(
      map(({ directives }) => {
        const first = directives?.[0];
        if (!first?.concepts?.length) return null;
        this.directives.set(key, first);
        return first;
      }),
    );
  }

  /** Nothing on failure. */
  getRecordedNotes(
    directiveCode: string,
    conceptCode: string,
    patientId: string,
    encounterId: number | string | null,
    conceptName = '',
  ): Observable<RecordedNote[]> {
    const request = { directiveCode, conceptCode, patientId, encounterId };
    return this.api.ask('/events/getRecordedNotes', request, expects.orBare(expects.listOrNone<RecordedNote>())).pipe(
      map((notes) => notes.map((note) => ({ ...note, directiveCode, conceptCode, conceptName }))),
      orNothing(),
    );
  }

  /** What the directives of a linked field are for. */
  directiveLinkedControls(codes: string[], facilityId: string, withControls = false): Observable<DirectiveFlags> {
    const entries = this.catalogs
      .getUserCatalogs()
      .filter((entry) => entry.facilityId === facilityId && codes.includes(entry.directiveCode));
    return of(flagsOf(entries, withControls));
  }

  /** Takes a message back. */
  cancelEvent(event: CancelledEvent): Observable<unknown> {
    return this.api.ask('/events/cancelEvent', event, expects.success());
  }
}
