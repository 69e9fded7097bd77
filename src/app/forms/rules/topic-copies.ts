import type { FormTopic } from '../model/form.types';

/** A repeatable topic and its copies, in display order. */
export function copiesOf(topic: FormTopic, topics: readonly FormTopic[]): FormTopic[] {
  return topics.filter(({ id }) => id === topic.id);
}

/** Of a repeatable topic, given by its first copy, the one that is shown. */
export function shownCopy(first: FormTopic, topics: readonly FormTopic[]): FormTopic {
  return copiesOf(first, topics)[first._selectedIndex ?? 0] ?? first;
}
