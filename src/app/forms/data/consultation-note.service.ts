import { Injectable, inject } from '@angular/core';
import { type Observable, filter, map, merge, toArray } from 'rxjs';

import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { RecordsApi } from '../../core/http/records-api';
import { getMoment } from '../../core/util/dates';
import type {
  ClinicalForm,
  DirectiveControls,
  DirectiveFlags,
  FilledForm,
  FormSection,
  FormTopic,
  LinkedConceptValue,
  ReportingCode,
} from '../model/form.types';
import { answerText, answersOf, hasValue, isCodified, settingsOf } from '../model/values';
import { joinedParts } from '../rules/composite';
import { ClinicalFormService, type RecordedNote } from './clinical-form.service';
import { UserCatalogs } from './user-catalogs';

/** Values by field code. */
export type ValuesByCode = Record<string, unknown>;

const PRESCRIPTION_KEYS = {
  PRESDOSE: 'dosage',
  PRESDOSEUOM: 'dosageUomCode',
  PRESDURN: 'duration',
  PRESFREQ: 'frequencyCode',
  PRESFREQDTL: 'frequencyDtl',
  PRESFREQDTLBAFOOD: 'frequencyDtlBAFood',
  PRESROUTE: 'routeCode',
} as const;

const SERVER_DATE = 'YYYY/MM/DD';

/**
 * Serves forms that hold other forms: finds those in the person's catalogue, fills and sums them up.
 * No page uses most of it yet.
 */
@Injectable({ providedIn: 'root' })
export class ConsultationNoteService {
  private readonly api = inject(PlatformApi);
  private readonly records = inject(RecordsApi);
  private readonly forms = inject(ClinicalFormService);
  private readonly catalogs = inject(UserCatalogs);

  getDirectiveList(field: FormSection) {
    const directives = isCodified(field) ? field.domainControls?.directives : undefined;
    return Array.isArray(directives) ? directives : [];
  }

  getDirectiveCodes(field: FormSection): string[] {
    return this.getDirectiveList(field).map(({ directiveCode }) => directiveCode);
  }

  getAvailableConcepts(field: FormSection, facilityId = ''): ClinicalForm[] {
    const codes = this.getDirectiveCodes(field);
    return this.catalogs
      .getUserCatalogs()
      .filter((entry) => entry.facilityId === facilityId && codes.includes(entry.directiveCode))
      .flatMap(({ directiveCode, selectedConcepts = [] }) =>
        selectedConcepts.map((form) => ({ ...form, directiveCode })),
      );
  }

  getConceptforDirective(directiveCode: string | undefined): ClinicalForm[] {
    return this.entryOf(directiveCode)?.selectedConcepts ?? [];
  }

  getDirectiveControls(directiveCode: string): DirectiveControls | null {
    return this.entryOf(directiveCode)?.directiveControls ?? null;
  }

  getConceptFromLocal(directiveCode: string | undefined, id: string | undefined): ClinicalForm | undefined {
    return this.getConceptforDirective(directiveCode).find((form) => form.id === id);
  }

  /** What the server needs to suggest linked forms, by field code. */
  getSmartSuggestionJson(topics: FormTopic[]) {
    const fields = topics.flatMap(({ sections }) => sections ?? []).filter((field) => field.enableSmartSuggestYn);
    return Object.fromEntries(
      fields.map((field) => {
        const { domainCode = '', domainCodesForSmartSuggest = [] } = field;
        return [domainCode, { domainCode, directives: this.getDirectiveCodes(field), domainCodesForSmartSuggest }];
      }),
    );
  }

  getParsedDirectiveControl(
    field: FormSection,
    facilityId: string,
  ): Observable<DirectiveFlags & { hideCartScreen?: unknown; hidePayable?: unknown }> {
    const { hidePreview, hidePayableInfo } = settingsOf(field);
    return this.forms.directiveLinkedControls(this.getDirectiveCodes(field), facilityId).pipe(
      map((flags) => ({
        ...flags,
        hideCartScreen: hidePreview,
        ...(!hidePreview && { hidePayable: hidePayableInfo }),
      })),
    );
  }

  /** Fills the form in place. */
  findAndFillForm(form: ClinicalForm, values: ValuesByCode): ClinicalForm {
    for (const field of (form.noteContent?.topics ?? []).flatMap(({ sections }) => sections ?? [])) {
      if (field.type !== 'compositeField') {
        fill(field, values);
        continue;
      }
      const parts = field.multipleFields ?? [];
      for (const part of parts)
        if (part.type === 'select') choose(part, values);
        else fill(part, values);
      field.selected = joinedParts(parts);
    }
    return form;
  }

  parseSelectedConcepts({ reportingOutComes }: Pick<FilledForm, 'reportingOutComes'>): ReportingCode[] {
    return reportingOutComes?.topics.flatMap(({ codes }) => codes) ?? [];
  }

  generateFilledConceptValue([form]: ClinicalForm[], values: ReportingCode[]): LinkedConceptValue {
    return {
      conceptName: form.label,
      id: form.id,
      directiveCode: form.directiveCode,
      values,
      parsedValue: this.parsedOutcomeValue(values),
      team: form.team || form.teamPractName,
      teamPractId: form.teamPractId,
      teamPractName: form.teamPractName,
      teamType: form.teamType || form.type,
      _isCrossReferral: form._isCrossReferral as LinkedConceptValue['_isCrossReferral'],
    };
  }

  parsedOutcomeValue(values: ReportingCode[] | undefined): string | undefined {
    if (!values?.length) return undefined;
    return values
      .map((entry) => entry.displayTxt || entry.values)
      .filter(hasValue)
      .join(', ');
  }

  /** Keys of a prescription by field code. */
  getPresMapping() {
    return PRESCRIPTION_KEYS;
  }

  getServiceAmount(
    patientId: string,
    encounterId: number | string | null,
    facilityId: string,
    patientClass: string,
    catalogCodes: string[],
    catalogsCodeWithDomainValues: unknown = null,
    blngGroupId: string | null = null,
    custCode: string | null = null,
  ) {
    const visit = { patientId, encounterId, facilityId, patientClass };
    const services = { catalogCodes, catalogsCodeWithDomainValues, blngGroupId, custCode };
    return this.records.ask('outpatients/getServiceAmount', { ...visit, ...services }, expects.whole(expects.list()));
  }

  /** Type "S" gives the specialities. */
  searchReferral(type: string, facilityId: string, searchString = ''): Observable<unknown> {
    if (type === 'S') return this.api.ask('/visits/specialities', null, expects.list());
    const request = { type, searchString, facilityId };
    return this.api.ask('/workflow/referralSearch', request, expects.orBare(expects.listOrNone()));
  }

  getFacilityForSpeciality(specialityCode: string, facilityId: string): Observable<unknown[]> {
    const query = new URLSearchParams({ facilityId });
    const path = `/visits/specialities/facility/${encodeURIComponent(specialityCode)}?${query}`;
    return this.api.ask(path, null, expects.list());
  }

  getSlotsForSpec(
    facilityId: string,
    practitionerId?: string,
    fromDate = getMoment().format(SERVER_DATE),
    toDate = getMoment().add(6, 'months').format(SERVER_DATE),
    specialityCode?: string,
    noOfDays = 10,
  ): Observable<unknown[]> {
    const search = { facilityId, practitionerId, fromDate, toDate, pNoOfAvailableDays: noOfDays, specialityCode };
    const expected = expects.data<{ availability: unknown[] }>((data) => Array.isArray(data?.availability));
    return this.records
      .ask('outpatients/getSlotsForClinic', search, expected)
      .pipe(map(({ availability }) => availability));
  }

  /** The earlier notes of all forms of a directive, once all are there; nothing when it has none or one fails. */
  checkForSingleInstanceConceptsToPopulateNote(
    patientId: string,
    directiveCode: string,
    encounterId: number | string | null = null,
  ): Observable<RecordedNote[]> {
    const requests = this.getConceptforDirective(directiveCode).map(({ id = '', label }) =>
      this.forms.getRecordedNotes(directiveCode, id, patientId, encounterId, label),
    );
    return merge(...requests).pipe(
      toArray(),
      filter((notes) => requests.length > 0 && notes.length === requests.length),
      map((notes) => notes.flat()),
    );
  }

  private entryOf(directiveCode: string | undefined) {
    return this.catalogs.getUserCatalogs().find((entry) => entry.directiveCode === directiveCode);
  }
}

function fill(field: FormSection, values: ValuesByCode): void {
  const value = field.domainCode && values[field.domainCode];
  if (value) field.selected = value;
}

/** A choice is kept by its code here, and comes as its text. */
function choose(part: FormSection, values: ValuesByCode): void {
  const value = part.domainCode && values[part.domainCode];
  const answer = value ? answersOf(part).findLast((one) => answerText(one) === value) : undefined;
  if (answer) part.selected = answer.code;
}
