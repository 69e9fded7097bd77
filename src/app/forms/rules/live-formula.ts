import { ExpressionEvaluator } from '../../core/util/expression-evaluator';
import type { FormPatient, FormSection } from '../model/form.types';
import { answerText, answersOf, hasValue, hasValueOrZero, isMultiple, partsOf } from '../model/values';
import { bandText, findBand } from './bands';
import { isScored } from './scores';
import { substitute } from './substitution';
import { isSystemValue, systemValue } from './system-values';

/** Types whose value counts as it stands, whatever their answers score. */
const PLAIN = [
  'numericInteger',
  'numericDecimal',
  'numericIntegerRange',
  'numericDecimalRange',
  'dateAndTime',
  'date',
  'time',
  'formula',
];

/**
 * Works out a formula field while the form is filled, to two decimals. It holds nothing while that can't be done, or
 * nothing is filled in yet. What is stored in the end follows rules of its own, see `formulas.ts`.
 */
export function computeFormula(section: FormSection, sections: readonly FormSection[], patient?: FormPatient): void {
  section.selected = shownResult(section, sections, patient);
  if (section.results) section.selectedInterpretation = calculateInterpretationForFormula(section, section.selected);
}

/** What the screen shows: `null` is drawn as a dash. */
export function shownResult(section: FormSection, sections: readonly FormSection[], patient?: FormPatient): unknown {
  const names = section.formulaVariables ?? [];
  const values = new Map<string, unknown>();
  for (const name of names) {
    const source = sections.find(({ domainCode }) => domainCode === name);
    if (isSystemValue(name)) values.set(name, systemValue(name, patient));
    else if (source) values.set(name, getValueForCode(source));
  }
  const given = [...values.values()].map(hasValueOrZero);
  const isBegun = !names.length || given.includes(true);
  const text = substitute(section.formula ?? '', names, (name) =>
    values.has(name) ? String(values.get(name) || 0) : undefined,
  );
  const result = isBegun ? (ExpressionEvaluator.evaluate(text) ?? null) : null;
  // While a field is empty, a 0 is no result either: a height alone makes nobody underweight.
  const isNone = typeof result === 'number' && (!Number.isFinite(result) || (!result && given.includes(false)));
  if (isNone) return null;
  return typeof result === 'number' ? Number(result.toFixed(2)) : result;
}

/** The band in which a score lies. */
function calculateInterpretationForFormula({ results }: FormSection, score: unknown): string {
  return score === null ? '' : bandText(findBand(results, Number(score)));
}

/** What a field contributes to the formulas beside it. */
export function getValueForCode(section: FormSection): unknown {
  const { selected, type } = section;
  if (PLAIN.includes(type)) return selected;
  if (!hasValue(selected)) return null;
  if (type === 'resultLinked') return (selected as { resultNum?: unknown }[])[0]?.resultNum;
  const isSeveral = isMultiple(section);
  const chosen = isSeveral ? partsOf(section) : [selected];
  const scores = answersOf(section)
    .filter((answer) => chosen.includes(answerText(answer)) && isScored(answer))
    .map(({ score }) => Number(score));
  if (!scores.length) return selected;
  return isSeveral ? scores.reduce((sum, score) => sum + Math.trunc(score), 0) : scores[0];
}
