import { type ExpressionValue, equal } from '../../../core/util/expression-evaluator';
import type { FormAnswer, FormSection } from '../../model/form.types';
import { answerText, hasValue, setAnswers, settingsOf, takesDefault } from '../../model/values';
import type { FieldContext } from '../../state/form-context.types';
import { checkForMandatory, getValuesforSection } from '../shared-starts';
import { decideCheckBoxType, domainLevelDefaultValue, tapAnswer } from './choice';

/* The rules of a segment: how many answers it takes, what another field allows, and what a prescription offers. */

const DOSAGE_TYPE = 'PRESDOSAGETYPE';

export function startSegment(section: FormSection, field: FieldContext): void {
  checkForMandatory(section);
  decideCheckBoxType(section);
  getValuesforSection(section);
  parseCustomValueToOptions(section, field);
  domainLevelDefaultValue(section);
  loadPrescriptionRules(section, field);
  if (!section.conditionalFieldCode) return;
  changeOnSourceDomainValue(section, takesDefault(section));
  field.on(`reload_${section.domainCode}`, () => changeOnSourceDomainValue(section));
}

/** Chooses an answer, or takes it back, and tells the fields that depend on this one. */
export function tapSegment(section: FormSection, field: FieldContext, text: string): void {
  if (section.trueType === 'checkbox') dropOldest(section, text);
  else {
    section._conversationCompleted = false;
    if (section.selected !== text) field.topic._sectionTriggerPoint = Date.now();
  }
  tapAnswer(section, text);

  const { domainCode, selected } = section;
  for (const dependant of field.sections) {
    if (!domainCode || dependant.conditionalFieldCode !== domainCode) continue;
    dependant._sourceDomainValue = selected;
    field.broadcast(`reload_${dependant.domainCode}`);
  }
  if (domainCode === DOSAGE_TYPE && field.prescriptionRules?.applicableDosage?.length)
    field.broadcast(`presc_${DOSAGE_TYPE}`);
}

/** An answer of the patient's own, which stays in the form. One that is there already is only chosen. */
export function addAnswer(section: FormSection, field: FieldContext, text: string): void {
  const options = (section.options ??= []);
  const known = options.find(({ localName }) => localName?.some((entry) => entry.text === text));
  if (!known) options.push({ localName: [{ locale: 'en', text }] });
  // A field may come without any.
  settingsOf(section).answer ??= options;
  const value = known ? answerText(known) : text;
  const isChosen = section.trueType === 'checkbox' ? section.checked?.includes(value) : section.selected === value;
  if (!isChosen) tapSegment(section, field, value);
}

/** Nothing to choose: the only kind of dosage is chosen already. */
export function isSettled({ domainCode, options, selected }: FormSection): boolean {
  return domainCode === DOSAGE_TYPE && options?.length === 1 && answerText(options[0]) === selected;
}

/** With a smaller limit than there are choices, each tap drops one of them. */
function dropOldest(section: FormSection, text: string): void {
  const { checked = [], _noOfSelectionsAllowedBySourceDomain: ofSource, noOfSelectionsAllowed } = section;
  const limit = hasValue(ofSource) ? ofSource : noOfSelectionsAllowed;
  if (limit === undefined || limit === null || limit === '' || Number.isNaN(Number(limit))) return;
  if (checked.length >= Number(limit) && !checked.includes(text)) section.checked = checked.slice(1);
}

/** Applies what the source field's value allows. Without `takesDefaults` the choices stay. */
function changeOnSourceDomainValue(section: FormSection, takesDefaults = true): void {
  const { _sourceDomainValue: value, domainControls } = section;
  if (!hasValue(value) || !Array.isArray(domainControls?.restrictions)) return;
  const restriction = domainControls.restrictions.find((one) =>
    equal((one.value ?? null) as ExpressionValue, value as ExpressionValue),
  );
  if (!restriction) return;
  section._noOfSelectionsAllowedBySourceDomain = restriction.noOfSelectionsAllowed;
  if (takesDefaults && Array.isArray(restriction.defaults)) setAnswers(section, restriction.defaults.map(answerText));
}

/** What the form's prescription offers in place of the field's own answers. */
function parseCustomValueToOptions(section: FormSection, field: FieldContext): void {
  const option = (code: string, text: string): FormAnswer => ({ code, localName: [{ locale: 'en', text }] });
  const { frequencyApplicable: frequencies, routeApplicable: routes } = field;
  if (section.domainCode === 'PRESFRQ' && Array.isArray(frequencies)) {
    section.options = frequencies.map(({ Freqcode, Freqdesc }) => option(Freqcode, Freqdesc));
  } else if (section.domainCode === 'PRESROUTE' && Array.isArray(routes)) {
    section.options = routes.map(({ routecode, routedesc }) => option(routecode, routedesc));
    if (routes.length === 1 && takesDefault(section)) tapSegment(section, field, routes[0].routedesc);
  }
}

function loadPrescriptionRules(section: FormSection, field: FieldContext): void {
  const dosages = field.prescriptionRules?.applicableDosage;
  if (section.domainCode !== DOSAGE_TYPE || !dosages?.length) return;
  const { options = [], selected } = section;
  // What a form came with stays on offer.
  section.options = options.filter(
    (option) => dosages.some(({ code }) => code === option.code) || answerText(option) === selected,
  );
  const usual = dosages.find((dosage) => dosage.default);
  const option = section.options.find(({ code }) => code === usual?.code);
  if (usual && option && takesDefault(section)) tapSegment(section, field, answerText(option));
}
