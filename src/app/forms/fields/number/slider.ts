import type { FormSection } from '../../model/form.types';
import { hasValue, hasValueOrZero } from '../../model/values';
import { checkForMandatory, decideNumericSection } from '../initialisers';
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

export function boundsOf({ minValue, maxValue, stepCounter }: FormSection) {
  const min = Number(minValue) || 0;
  return { min, max: Number(maxValue) || Math.max(min, 100), step: Number(stepCounter) || 1 };
}
