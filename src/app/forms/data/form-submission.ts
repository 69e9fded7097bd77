import { Injectable, inject, signal } from '@angular/core';
import { type Observable, firstValueFrom, map, takeUntil } from 'rxjs';

import { GENERAL_MESSAGE } from '../../core/constants/codes';
import { FailureNotices } from '../../core/http/failure-notices';
import { SessionStore } from '../../core/session/session.store';
import type { FilledForm, FormTopic } from '../model/form.types';
import type { ClinicalFormParams, FormSubmission } from '../model/renderer.types';

/** What is stored of a filled form. Nothing is null, never an empty list. */
export function storedForm({ data, topicOutcomes, outcome }: FilledForm): FormSubmission['form'] {
  return {
    clinicalNote: data?.[0]?.noteContent ?? null,
    topicOutcomes: topicOutcomes?.length ? topicOutcomes : null,
    outcomes: outcome?.length ? outcome : null,
  };
}

/** Topics marked "H" are for the provider alone. */
export function canBeFilled(topics: FormTopic[] | undefined): topics is FormTopic[] {
  return !!topics?.some(({ displayOption }) => displayOption !== 'H');
}

/** For a form that belongs to no care task. It is filled in place. */
export function paramsFor(topics: FormTopic[]): ClinicalFormParams {
  return {
    patient: null,
    directiveCode: null,
    preview: false,
    enableDraft: false,
    taskApplicableStatus: null,
    editNote: null,
    addToNote: null,
    concept: { noteContent: { topics } },
  };
}

/** The one way in which a page stores what the patient has filled in: one request at a time, and none by itself. */
@Injectable()
export class FormSending {
  private readonly failures = inject(FailureNotices);
  private readonly session = inject(SessionStore);
  private readonly running = signal(false);

  readonly isBusy = this.running.asReadonly();

  /**
   * The reply. Nothing while another request is under way, after a sign-out, or after a failure, which has been told
   * then: whatever the patient has filled in stays.
   */
  async send<T>(request: Observable<T>): Promise<{ reply: T } | undefined> {
    if (this.running()) return undefined;
    this.running.set(true);
    const tell = this.failures.unlessTold();
    const replies = request.pipe(
      map((reply) => ({ reply })),
      takeUntil(this.session.sessionCleared$),
    );
    try {
      return await firstValueFrom(replies, { defaultValue: undefined });
    } catch (failure) {
      tell(GENERAL_MESSAGE, failure);
      return undefined;
    } finally {
      this.running.set(false);
    }
  }
}
