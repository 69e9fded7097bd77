import type { FormTopic, Interpretation } from '../model/form.types';
import { answerText, answersOf, partsOf } from '../model/values';
import { isMultiValued } from './conditions';
import { bandText, findBand } from './bands';

/** The score of a topic while it is filled. */
export function calculateInterpretationScore(topic: FormTopic): Interpretation {
  let score = 0;
  for (const section of topic.sections ?? []) {
    const chosen = isMultiValued(section) ? partsOf(section.selected) : [section.selected];
    for (const answer of answersOf(section))
      if (answer.score && chosen.includes(answerText(answer))) score += Number(answer.score);
  }
  const band = findBand(topic.results, score);
  return { score, value: bandText(band), code: band?.value ?? '' };
}
