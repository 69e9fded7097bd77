import { ExpressionEvaluator } from '../../core/util/expression-evaluator';
import type { FormPatient, FormSection, FormTopic } from '../model/form.types';
import { answerText, answersOf, hasValue, partsOf } from '../model/values';
import { isMultiValued } from './conditions';
import { getValueForCode as shownValueForCode, shownResult } from './live-formula';
import { isScored } from './scores';
import { substitute } from './substitution';
import { isSystemValue, systemValue } from './system-values';

/* Formulas as they are stored: nothing where the screen shows a dash. What it shows is in `live-formula.ts`. */

/** Types whose value counts as it stands. */
const PLAIN = [
  'numericInteger',
  'numericDecimal',
  'numericIntegerRange',
  'numericDecimalRange',
  'dateAndTime',
  'select',
  'formula',
];

export type FormulaResult = { status: 'S'; data: string; name?: string } | { status: 'E'; err?: string };

/** Works out a formula for good, as text with two decimals. Nothing when it can't be: the field keeps what it showed. */
export function checkFormula(topic: FormTopic, section: FormSection, patient?: FormPatient): FormulaResult | undefined {
  const names = section.formulaVariables ?? [];
  const values = new Map(names.map((name) => [name, getValueForCode(topic, name, patient)]));
  const empty = names.filter((name) => isEmpty(values.get(name)));
  const nothing = (): FormulaResult => {
    section.selected = null;
    return { status: 'E', err: getFirstEmptyFormulaField(topic.sections ?? [], empty) };
  };
  if (names.length && empty.length === names.length) return nothing();
  const text = substitute(section.formula ?? '', names, (name) =>
    empty.includes(name) ? '0' : String(values.get(name)),
  );
  const result = ExpressionEvaluator.evaluate(text);
  if (typeof result !== 'number' && typeof result !== 'string') return undefined;
  if (shownResult(section, topic.sections ?? [], patient) === null) return nothing();
  const data = typeof result === 'number' ? result.toFixed(2) : result;
  section.selected = data;
  return { status: 'S', data, name: topic.topic };
}

/** What a name in a formula stands for. */
export function getValueForCode(topic: FormTopic, name: string, patient?: FormPatient): unknown {
  if (isSystemValue(name)) return systemValue(name, patient);
  const section = topic.sections?.find(({ domainCode }) => domainCode === name);
  if (!section) return null;
  const { type, selected } = section;
  if (PLAIN.includes(type)) return selected;
  if (!hasValue(selected)) return null;
  const answers = answersOf(section);
  // Stars, a measured result, a number in a text: no answer has a score, and the screen counts the value itself.
  if (!answers.length) return shownValueForCode(section);
  const chosen = isMultiValued(section) ? partsOf(section) : [selected];
  const matching = answers.filter((answer) => chosen.includes(answerText(answer)));
  if (!matching.length) return null;
  return matching.some(isScored) ? matching.reduce((sum, { score }) => sum + Number(score ?? 0), 0) : selected;
}

function getFirstEmptyFormulaField(sections: readonly FormSection[], names: string[]): string | undefined {
  return sections.find(({ domainCode }) => names.includes(domainCode ?? ''))?.domainName;
}

/** Unlike elsewhere, the number 0 is a value here. */
function isEmpty(value: unknown): boolean {
  return !value && value !== 0;
}
