import type { FormAnswer, FormSection, FormTopic, Interpretation, ResultBand, TopicOutcome } from '../model/form.types';
import { answerText, answersOf, hasValue, hasValueOrZero, isNoneTicked, partsOf } from '../model/values';
import { bandText, findBand } from './bands';
import { isMultiValued } from './conditions';

/** A score of 0 is one. */
function isScored({ score }: FormAnswer): boolean {
  return hasValueOrZero(score);
}

/** What the chosen answers of a field score together; nothing when none of them does. */
export function scoreOf(section: FormSection): number | undefined {
  const chosen = isMultiValued(section) ? partsOf(section) : [section.selected];
  const scored = answersOf(section).filter((answer) => isScored(answer) && chosen.includes(answerText(answer)));
  return scored.length ? sum(scored.map(({ score }) => Number(score))) : undefined;
}

/** Without 0.1 + 0.2 = 0.30000000000000004, which lies in no band that ends at 0.3. */
function sum(scores: number[]): number {
  return Number(scores.reduce((total, score) => total + score, 0).toFixed(6));
}

/** The score of a topic and its band: none before a question that counts has been answered. */
function result(topic: FormTopic): { score: number; band?: ResultBand } {
  const counting = (topic.sections ?? []).filter((section) => answersOf(section).some(isScored));
  const score = sum(counting.map((section) => scoreOf(section) ?? 0));
  const isBegun =
    counting.some(({ selected }) => hasValue(selected)) || counting.every((section) => isNoneTicked(section, topic));
  return { score, band: counting.length && isBegun ? findBand(topic.results, score) : undefined };
}

/** As the patient reads it. */
export function calculateInterpretationScore(topic: FormTopic): Interpretation {
  const { score, band } = result(topic);
  return { score, value: bandText(band), code: band?.value ?? '', band };
}

/** As it is sent. */
export function getScores(topic: FormTopic): TopicOutcome {
  const { score, band } = result(topic);
  return {
    topic: topic.topic,
    outcomes: '',
    scoreValue: score,
    scoreDomain: band?.scoreDomainCode ?? null,
    outcome: band?.value ?? '',
  };
}
