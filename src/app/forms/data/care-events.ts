import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import { expects } from '../../core/http/expects';
import { PlatformApi } from '../../core/http/platform-api';
import { SessionStore } from '../../core/session/session.store';
import { getMoment } from '../../core/util/dates';
import type { ClinicalForm, FilledForm, FormSection, LinkedFilledForm } from '../model/form.types';
import { isOPD, isOffered } from '../model/values';

/** The visit for which forms are filled. */
export interface Encounter {
  facilityid?: string;
  entityid?: string;
  patientId?: string;
  patientName?: string;
  patientInfo?: { patientName?: string };
  encSeq?: number | string;
  _srcencounterId?: number | string;
  fbChannel?: string;
}

/** A filled form as the care team is told of it; `eventInfo` has one directive for each form. */
export type CareTeamEvent = ReturnType<CareEvents['createEvent']>;

/** Only these hold answers of their own; all else that a linked field remembers stays on the device. */
const HISTORY_KEYS = ['_history', '_gHistory', '_historyMedication', '_previousNotes'] as const;

/** Tells the care team of a filled form, and of the forms linked in it. No page uses it yet. */
@Injectable({ providedIn: 'root' })
export class CareEvents {
  private readonly api = inject(PlatformApi);
  private readonly session = inject(SessionStore);

  saveEvent(event: CareTeamEvent): Observable<unknown> {
    return this.api.ask('/events/createEvent', event, expects.success());
  }

  /** The form's event and those of its linked forms. The records given stay as they are, for another try. */
  getParamsForCreateEvent(
    filled: FilledForm,
    forms: ClinicalForm[],
    encounter: Encounter,
    refTeamId?: unknown,
    locale?: string,
  ): { event: CareTeamEvent; linkedDirectives: CareTeamEvent[] } {
    // Copied together, since the filled form mostly holds the very same forms.
    const own = structuredClone({ filled, forms });
    const linkedDirectives: CareTeamEvent[] = [];
    const fields =
      own.filled.type === 'submit' && Array.isArray(own.forms)
        ? own.forms.filter(isOPD).flatMap(({ noteContent }) => noteContent?.topics ?? [])
        : [];
    for (const field of fields.flatMap(({ sections }) => sections ?? [])) {
      if (field.type !== 'directiveLinkedField') continue;
      if (field._isVital) for (const reading of field._vitalsData ?? []) delete reading.history;
      for (const key of HISTORY_KEYS) delete field[key];
      for (const linked of recordedForms(field))
        linkedDirectives.push(this.createEvent(linked, linked.data, encounter, field._isReferral, locale));
      delete field._filledConcepts;
      delete field._prefillingForm;
    }
    return { event: this.createEvent(own.filled, own.forms, encounter, refTeamId, locale), linkedDirectives };
  }

  createEvent(
    filled: FilledForm | LinkedFilledForm,
    forms: ClinicalForm[],
    encounter: Encounter,
    refTeamId?: unknown,
    locale?: string,
  ) {
    const person = this.session.getPersonInfo()?.['personDetails'] as
      { personName?: string; personId?: string } | undefined;
    const now = getMoment().format();
    const { outcome, topicOutcomes } = filled;
    return {
      fbMessage: {
        type: 'outcome',
        name: person?.personName,
        url: '',
        iconUrl: '',
        message: '',
        concepts: forms.map(({ label }) => label),
        result: outcome,
        topicOutcomes,
        theForm: JSON.stringify(filled.data),
        dateTime: now,
      },
      channelId: encounter.fbChannel,
      eventTriggerType: 'CARETEAM',
      eventInfo: {
        directives: forms.map((form) => ({
          ...orderOf(form),
          facilityId: encounter.facilityid,
          entityId: encounter.entityid,
          patientId: encounter.patientId,
          patientName: encounter.patientInfo?.patientName || encounter.patientName,
          fbChannel: encounter.fbChannel,
          vxencounterId: encounter.encSeq || encounter._srcencounterId,
          encounterId: encounter._srcencounterId ?? null,
          issuedBy: person?.personId,
          issuedDttm: now,
          directiveCode: form.directiveCode,
          directiveControls: form.directiveControls,
          outcomes: outcome,
          topicOutcomes,
          reportingFields: filled.reportingOutComes,
          conceptCode: form.id,
          conceptName: form.label,
          conceptDescription: form.label,
          noteCode: form.noteCode,
          clinicalNote: form.noteContent,
          integrateHis: form.directiveControls?.['integrateHis'] || 'N',
          integrateHisType: form.directiveControls?.['integrateHisType'] || 'X',
          isPrescription: form.directiveControls?.['isPrescription'] || 'N',
          ...(refTeamId ? { refTeamId } : { orderingPractId: person?.personId }),
          ...stateOf(filled),
        })),
      },
      locale,
    };
  }
}

/** Whether two contents are equal in structure and values, as far as they can be stored. */
export function compareNoteContent(one: unknown, other: unknown): boolean {
  if (one === other) return true;
  if (typeof one !== 'object' || typeof other !== 'object' || !one || !other) return false;
  if (Array.isArray(one) !== Array.isArray(other)) return false;
  const [first, second] = [one, other] as Record<string, unknown>[];
  return [...new Set([...Object.keys(first), ...Object.keys(second)])].every((key) =>
    compareNoteContent(first[key], second[key]),
  );
}

/** The linked forms of a field that belong to this note, and hold something new. */
function recordedForms(field: FormSection): (LinkedFilledForm & { data: ClinicalForm[] })[] {
  const { _filledConcepts: filled, domainControls } = field;
  if (!Array.isArray(filled) || !Array.isArray(domainControls?.directives)) return [];
  return filled.flatMap((linked) => {
    const directive = domainControls.directives?.find(({ directiveCode }) => directiveCode === linked?.directiveCode);
    if (!directive || !linked?.form || isOffered(linked)) return [];
    linked.form.directiveControls = directive.directiveControls;
    const isUnchanged =
      field._isSingleInstance &&
      domainControls.updateHistoryAvailable &&
      field._prefillingForm &&
      linked.form.noteContent &&
      compareNoteContent(linked.form.noteContent, field._prefillingForm);
    return isUnchanged ? [] : { ...linked, type: linked.type ?? 'submit', data: [linked.form] };
  });
}

function orderOf({ _order }: ClinicalForm) {
  return (
    _order && {
      performingStartDate: _order.selectedStartDate,
      priority: _order.flagType,
      performingFacility: _order.performingFacility,
    }
  );
}

function stateOf({ eventAscnNo, _actionType, type }: Partial<LinkedFilledForm>) {
  return {
    ...(eventAscnNo && { eventAscnNo: Math.trunc(Number(eventAscnNo)) }),
    ...(_actionType ? { actionType: 'UPDATE' } : {}),
    ...(type === 'save' && { eventStatus: 'DRFT' }),
  };
}
