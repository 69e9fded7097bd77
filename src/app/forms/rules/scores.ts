import { compare } from '../../core/util/expression-evaluator';
import type { FormAnswer, FormTopic, Interpretation, ResultBand, TopicOutcome } from '../model/form.types';
import { answerText, answersOf, hasValueOrZero, partsOf } from '../model/values';
import { bandText, findBand } from './bands';
import { isMultiValued } from './conditions';

/** A score of 0 is one. */
export function isScored({ score }: FormAnswer): boolean {
  return hasValueOrZero(score);
}

/** The score of a topic while it is filled. */
export function calculateInterpretationScore(topic: FormTopic): Interpretation {
  let score = 0;
  for (const section of topic.sections ?? []) {
    const chosen = isMultiValued(section) ? partsOf(section) : [section.selected];
    for (const answer of answersOf(section))
      if (isScored(answer) && chosen.includes(answerText(answer))) score += Number(answer.score);
  }
  const band = findBand(topic.results, score);
  return { score, value: bandText(band), code: band?.value ?? '' };
}

/**
 * The score of a topic as it is stored. Unlike the live one it knows only questions that keep their answers in
 * themselves, whole values, and bands that are closed at both ends.
 */
export function getScores({ topic, sections, results }: FormTopic): TopicOutcome {
  const scoreValue = (sections ?? [])
    .flatMap(({ answer, selected }) =>
      Array.isArray(answer) ? answer.filter((one) => isScored(one) && answerText(one) === selected) : [],
    )
    .reduce((sum, { score }) => sum + Number(score), 0);
  const band = results?.filter((one) => isWithin(scoreValue, one)).at(-1);
  return {
    topic,
    outcomes: '',
    scoreValue,
    scoreDomain: band?.scoreDomainCode ?? null,
    outcome: band?.value ?? '',
  };
}

function isWithin(score: number, { from, to }: ResultBand): boolean {
  const isAtMost = (a: number | string, b: number | string) => a <= b;
  return compare(from ?? null, score, isAtMost) && compare(score, to ?? null, isAtMost);
}
