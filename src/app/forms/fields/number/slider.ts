import type { FormSection } from '../../model/form.types';
import { hasValue, hasValueOrZero } from '../../model/values';
import { checkForMandatory, decideNumericSection } from '../shared-starts';
import { exact } from './number';

/** A whole slider keeps a number, a decimal one a text such as "36.6". */
export function sliderValue({ type }: FormSection, number: number): number | string {
  return type === 'numericIntegerRange' ? exact(number) : (Math.round(exact(number * 10)) / 10).toFixed(1);
}

export function startSlider(section: FormSection): void {
  checkForMandatory(section);
  decideNumericSection(section);
  const { default: first, selected } = section;
  if (hasValue(first) && !hasValueOrZero(selected)) section.selected = sliderValue(section, Number(first));
}

/** A slider has two ends, whatever the form names. A 0 is the highest value only above a lowest one. */
export function boundsOf({ minValue, maxValue, stepCounter }: FormSection) {
  const highest = Number(maxValue) || 0;
  const min = Number(minValue) || (highest < 0 ? highest - 100 : 0);
  const max = hasValueOrZero(maxValue) && highest > min ? highest : Math.max(min, 100);
  return { min, max, step: Number(stepCounter) || 1 };
}
