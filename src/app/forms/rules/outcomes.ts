import type { FormSection, FormTopic, OutcomeEntry, TopicOutcome } from '../model/form.types';
import { answerText, firstText, hasValue, isCodified, isOn, isReportable, partsOf } from '../model/values';
import { isMultiValued } from './conditions';
import { getScores } from './scores';

/** What stands out in a filled form: single answers, and the scores of its topics. Marks high and low readings. */
export function computeOutComes(topics: readonly FormTopic[]): {
  outcomes: OutcomeEntry[];
  topicOutcomes: TopicOutcome[];
} {
  const outcomes: OutcomeEntry[] = [];
  const topicOutcomes: TopicOutcome[] = [];
  for (const topic of topics) {
    for (const section of topic.sections ?? []) {
      indicate(section);
      outcomes.push(...getOutcome(section));
    }
    const score = getScores(topic);
    topicOutcomes.push(score);
    if (score.scoreDomain && score.scoreValue) outcomes.push({ name: score.scoreDomain, value: score.scoreValue });
  }
  return { outcomes, topicOutcomes };
}

/** The entry of an outcome field; one for each answer when it holds a list of them. */
export function getOutcome(section: FormSection): OutcomeEntry[] {
  const { type, domainCode: name, domainControls, outcomeField, question, selected } = section;
  if (!domainControls?.outcomeField?.available)
    return outcomeField?.available ? [{ name: firstText(question), value: selected, significant: false }] : [];
  // A list is drawn as check boxes, whose value joins the answers.
  const isList = ['select', 'check'].includes(type) && isCodified(section) && domainControls.multiSelect === 'Y';
  const values = isList && hasValue(selected) ? partsOf(section) : [isReportable(section) ? selected : null];
  return values.map((value: unknown) => ({ name, value, significant: isSignificant(section, value) }));
}

/** Of several answers in one value, one is enough. */
function isSignificant(section: FormSection, value: unknown): boolean {
  const { significant, answer: answers } = section.domainControls ?? {};
  const chosen = isMultiValued(section) ? partsOf(section, value) : [value];
  return isOn(significant) && !!answers?.some((one) => isOn(one.significant) && chosen.includes(answerText(one)));
}

/** No reading, no mark. Sliders hold a number as text. */
function indicate(section: FormSection): void {
  const { normalHigh, normalLow } = section.domainControls ?? {};
  if (!isCodified(section) || !normalHigh || !normalLow) return;
  const reading = isReportable(section) ? Number(section.selected) : NaN;
  section.resultIndicator = reading > Number(normalHigh) ? 'H' : reading < Number(normalLow) ? 'L' : null;
}
