import type { FormSection } from '../model/form.types';
import { hasValue } from '../model/values';

/** Between the parts of a composite value. */
export const SEPARATOR = '#_#';

/** The value of a composite field. A part without a value drops all before it. */
export function joinedParts(parts: readonly FormSection[] = []): string {
  return parts.reduce((text, { selected }) => {
    if (!hasValue(selected)) return '';
    return text ? text + SEPARATOR + String(selected) : String(selected);
  }, '');
}
