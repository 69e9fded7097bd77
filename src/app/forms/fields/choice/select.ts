import type { FormSection } from '../../model/form.types';
import { answerText, markInList, partsOf } from '../../model/values';
import { checkForMandatory, getValuesforSection } from '../shared-starts';
import { domainLevelDefaultValue } from './choice';

export function startSelect(section: FormSection): void {
  checkForMandatory(section);
  getValuesforSection(section);
  setDataForSelect(section);
  domainLevelDefaultValue(section, takesSeveral(section));
  markInList(section, partsOf(section));
}

/** A drop-down reads this flag more strictly than the other fields do. */
export function takesSeveral({ multiSelect }: FormSection): boolean {
  return [true, 1, '1', 'true'].includes(multiSelect as string);
}

/** Any other flag leaves the list of a single answer open. */
export function closesOnChoice({ multiSelect }: FormSection): boolean {
  return [undefined, null, '', false, 0, 'false'].includes(multiSelect as string);
}

function setDataForSelect(section: FormSection): void {
  section.selectTypeArray = section.options?.map((answer, index) => ({
    item_id: index + 1,
    item_text: answerText(answer),
  }));
}
