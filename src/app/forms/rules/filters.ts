import type { FormSection, FormTopic } from '../model/form.types';
import { checkConditionalTopic, isShown } from './conditions';

/** The fields of a topic that are shown; on wish only the mandatory ones. */
export function sectionfilter(
  sections: readonly FormSection[] | undefined,
  topic: FormTopic,
  mandatoryOnly = false,
): FormSection[] {
  return (sections ?? []).filter(
    (section) =>
      isShown(section, topic) && (!mandatoryOnly || section.mandatory === 'true' || section.mandatory === true),
  );
}

export function conditionaltopic(topics: readonly FormTopic[]): FormTopic[] {
  return topics.filter((topic) => checkConditionalTopic(topic, topics));
}

/**
 * The fields that a conversation has reached: those answered, and the one that is asked. Once a field in the middle is
 * asked again, those after it wait; without a conversation that alone counts.
 */
export function conversationalState(fields: readonly FormSection[], isConversation: boolean): FormSection[] {
  const isDone = (field: FormSection | undefined) => !!field?._conversationCompleted;
  const reached = isConversation
    ? fields.filter((field, index) => isDone(field) || !index || isDone(fields[index - 1]))
    : [...fields];
  const asked = reached.findIndex((field, index) => !isDone(field) && isDone(reached[index + 1]));
  return asked < 0 ? reached : reached.slice(0, asked + 1);
}
