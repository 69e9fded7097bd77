import type { FormTopic } from '../model/form.types';

/* Positions are those in the whole list; hidden topics are passed. Each answers -1 when there is none. */

export function nextTopic(topics: readonly FormTopic[], visible: readonly FormTopic[], from: number): number {
  return topics.findIndex((topic, index) => index >= from && visible.includes(topic));
}

export function previousTopic(topics: readonly FormTopic[], visible: readonly FormTopic[], from: number): number {
  return topics.findLastIndex((topic, index) => index <= from && visible.includes(topic));
}
