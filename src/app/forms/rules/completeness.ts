import type { FormTopic } from '../model/form.types';
import { isAnswered, isMandatory } from '../model/values';
import { checkConditional } from './conditions';

/** Whether a topic may be left. Marks the fields that are missing or wrong. */
export function checkFormFilled(topic: FormTopic): boolean {
  let isFilled = true;
  for (const section of topic.sections ?? []) {
    if (!isMandatory(section) || !checkConditional(topic, section) || isAnswered(section)) continue;
    section.selected = '';
    isFilled = false;
  }
  return isFilled;
}
