import { ExpressionEvaluator } from '../../core/util/expression-evaluator';
import type { FormPatient, FormSection } from '../model/form.types';
import { answerText, answersOf, hasValue, isOn, partsOf } from '../model/values';
import { bandText, findBand } from './bands';
import { substitute } from './substitution';

/** Types whose value counts as it stands, whatever their answers score. */
const PLAIN = [
  'numericInteger',
  'numericDecimal',
  'numericIntegerRange',
  'numericDecimalRange',
  'dateAndTime',
  'date',
  'time',
];

/** Works out a formula field while the form is filled. What is stored in the end follows rules of its own. */
export function computeFormula(section: FormSection, sections: readonly FormSection[], _patient?: FormPatient): void {
  const text = substitute(section.formula ?? '', section.formulaVariables ?? [], (name) => {
    const source = sections.find(({ domainCode }) => domainCode === name);
    return source && String(getValueForCode(source) || 0);
  });
  const score = ExpressionEvaluator.evaluate(text);
  if (score === undefined) return;
  section.selected = Number.isFinite(score) ? score : null;
  if (section.results) section.selectedInterpretation = bandText(findBand(section.results, Number(section.selected)));
}

/** What a field contributes to the formulas beside it. */
export function getValueForCode(section: FormSection): unknown {
  const { selected, type } = section;
  if (PLAIN.includes(type) || !hasValue(selected)) return selected;
  if (type === 'resultLinked') return (selected as { resultNum?: unknown }[])[0]?.resultNum;
  const parts = isOn(section.domainControls?.multiSelect) ? partsOf(selected) : [selected];
  const scores = answersOf(section)
    .filter((answer) => parts.includes(answerText(answer)) && hasValue(answer.score))
    .map(({ score }) => Math.trunc(Number(score)));
  return scores.length ? scores.reduce((sum, score) => sum + score, 0) : selected;
}
