import { equal } from '../../core/util/expression-evaluator';
import { getMoment } from '../../core/util/dates';
import type { FilledForm, FormPatient, FormSection, FormTopic } from '../model/form.types';
import { answerText, answersOf, hasValue, isAnswered, isCodified } from '../model/values';
import { checkConditionalTopic, isShown } from './conditions';
import { checkFormula } from './formulas';
import { computeOutComes } from './outcomes';
import { getCodifiedOutcomes, getReportingOutcomes } from './reporting';
import { composeTexts } from './rich-text';

/**
 * The record of a filled form: a copy, so that the form can be filled on and sent again. Its `topics` hold the derived
 * values as they are stored. A draft is made without the patient.
 */
export function save(topics: FormTopic[], noteCode?: string, patient?: FormPatient): FilledForm {
  const stored = structuredClone(topics);
  checkFormBeforeSubmit(stored, patient);
  const { outcomes, topicOutcomes } = computeOutComes(stored);
  return {
    codifiedOutComes: getCodifiedOutcomes(stored),
    reportingOutComes: getReportingOutcomes(stored, noteCode),
    outcome: outcomes,
    topicOutcomes,
    topics: stored,
    type: 'submit',
  };
}

/** Brings the derived keys of a form up to date. */
function checkFormBeforeSubmit(topics: FormTopic[], patient?: FormPatient): void {
  for (const topic of topics) {
    checkForAddendum(topic);
    if (topic.conditional || checkConditionalTopic(topic, topics)) checkSomeConditions(topic, patient);
  }
  // Texts may quote a formula of any topic.
  for (const topic of topics) composeTexts(topic, topics, patient);
}

/** A note that was added elsewhere gets a title; one from this device has it. */
function checkForAddendum(topic: FormTopic): FormTopic {
  if (topic.type === 'addendum' && equal(topic.adId ?? null, ''))
    topic.topic = `Added by VXWEBACCESSon ${getMoment().format('DD MMM YYYY hh:mm:ss a')}`;
  return topic;
}

function checkSomeConditions(topic: FormTopic, patient?: FormPatient): void {
  const sections = topic.sections ?? [];
  // Other apps know a 0 as no value.
  topic.showTopicInPreview = sections.some(
    (section) => hasValue(section.selected) || (section.selected !== 0 && isAnswered(section)),
  );
  for (const section of sections) {
    const code = checkIfSectionIsCodified(section);
    if (code === undefined) delete section.selectedCode;
    else section.selectedCode = code;
    // Of a topic that can only be read the server may hold the result alone.
    const isOpen = topic.displayOption !== 'V' && isShown(section, topic);
    if (section.type === 'formula' && isOpen) checkFormula(topic, section, patient);
  }
}

/** The code of the chosen answer; a looked-up entry keeps its own. */
function checkIfSectionIsCodified(section: FormSection): string | null | undefined {
  if (!isCodified(section)) return undefined;
  const { selected, selectedCode } = section;
  const answers = answersOf(section);
  if (!answers.length) return selectedCode;
  const chosen = answers.filter((answer) => equal(answerText(answer), selected as string)).at(-1);
  return chosen && (chosen.code ?? null);
}
