import type { FilledForm, FormPatient, FormTopic } from '../model/form.types';

/**
 * The record of a filled form: a copy, so that the form can be filled on and sent again. Its `topics` hold the derived
 * values as they are stored. A draft is made without the patient.
 */
export function save(topics: FormTopic[], noteCode?: string, patient?: FormPatient): FilledForm {
  const stored = structuredClone(topics);
  void [noteCode, patient];
  return {
    codifiedOutComes: [],
    reportingOutComes: null,
    outcome: [],
    topicOutcomes: [],
    topics: stored,
    type: 'submit',
  };
}
