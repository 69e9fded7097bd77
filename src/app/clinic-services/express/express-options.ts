import { isWrittenOff } from '../../core/http/read-reply';
import type { ChosenSkillSetOption, DevicePoint, SkillSetOption } from './express.types';

const isOn = (flag: unknown) => !!flag && !isWrittenOff(flag);

/** Copies of the groups that have answers, in the order of their codes, with what is chosen at first. */
export function prepareOptions(groups: readonly Partial<SkillSetOption>[]): SkillSetOption[] {
  return [...groups]
    .sort((a, b) => String(a.code ?? '').localeCompare(String(b.code ?? '')))
    .flatMap((group) => {
      const { applicableSkillSet } = group;
      if (!Array.isArray(applicableSkillSet) || !applicableSkillSet.length) return [];
      const entries = applicableSkillSet.map((entry) => ({ ...entry, selected: isOn(entry.default) }));
      const mandatory = isOn(group.mandatory);
      const first = mandatory ? entries[0].code : '';
      const selected = takesSeveral(group) ? '' : (entries.findLast((entry) => entry.selected)?.code ?? first);
      return { ...group, mandatory, applicableSkillSet: entries, selected };
    });
}

export function takesSeveral({ single_or_muti_select }: Partial<SkillSetOption>): boolean {
  return single_or_muti_select === 'M';
}

function chosenCodes(group: SkillSetOption): string[] {
  if (!takesSeveral(group)) return group.selected ? [group.selected] : [];
  return group.applicableSkillSet.filter(({ selected }) => selected).map(({ code }) => code);
}

export function lacksChoice(group: SkillSetOption): boolean {
  return !!group.mandatory && !chosenCodes(group).length;
}

export function chosenOptions(groups: readonly SkillSetOption[], position: DevicePoint): ChosenSkillSetOption[] {
  return groups.map((group) => {
    const { applicableSkillSet: _entries, selected: _selected, ...rest } = group;
    return { ...rest, selectedObj: chosenCodes(group), currentAddressObj: position };
  });
}

/** As the requests for clinics and their services want them: only groups with a choice. */
export function skillSetsOf(options: readonly ChosenSkillSetOption[]): Record<string, string[]> {
  return Object.fromEntries(
    options.filter(({ selectedObj }) => selectedObj.length).map(({ code, selectedObj }) => [code, selectedObj]),
  );
}
