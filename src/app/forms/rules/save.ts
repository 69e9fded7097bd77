import type { FilledForm, FormPatient, FormTopic } from '../model/form.types';

/** The record of a filled form. */
export function save(topics: FormTopic[], _noteCode?: string, _patient?: FormPatient): FilledForm {
  return { codifiedOutComes: [], reportingOutComes: null, outcome: [], topicOutcomes: [], topics, type: 'submit' };
}
