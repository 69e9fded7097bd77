import type { SkillSetOption } from './express.types';
import { chosenOptions, lacksChoice, prepareOptions, skillSetsOf } from './express-options';

type Group = Partial<SkillSetOption>;
const entries = (...codes: string[]) =>
  codes.map((code) => ({ code: code.replace('*', ''), default: code.includes('*') }));

it.each<[string, Group, string[], boolean]>([
  [
    'a mandatory one begins with its first answer',
    { mandatory: true, applicableSkillSet: entries('A', 'B') },
    ['A'],
    false,
  ],
  ['the last default wins', { mandatory: true, applicableSkillSet: entries('A', 'B*', 'C*') }, ['C'], false],
  ['an optional one begins without', { applicableSkillSet: entries('A', 'B') }, [], false],
  [
    'several answers begin with all defaults',
    { single_or_muti_select: 'M', applicableSkillSet: entries('A*', 'B', 'C*') },
    ['A', 'C'],
    false,
  ],
  [
    'several, of which one is needed',
    { single_or_muti_select: 'M', mandatory: true, applicableSkillSet: entries('A') },
    [],
    true,
  ],
])('%s', (_, group, chosen, lacks) => {
  const [prepared] = prepareOptions([{ code: 'G', ...group }]);
  expect(chosenOptions([prepared], {})[0].selectedObj).toEqual(chosen);
  expect(lacksChoice(prepared)).toBe(lacks);
});

it.each(['S', 'M'])('reads "N" as off, whatever can be chosen (%s)', (single_or_muti_select) => {
  const off = 'N' as unknown as boolean;
  const group = { mandatory: off, single_or_muti_select, applicableSkillSet: [{ code: 'A', default: off }] };
  const [prepared] = prepareOptions([group]);
  expect(chosenOptions([prepared], {})[0].selectedObj).toEqual([]);
  expect(lacksChoice(prepared)).toBe(false);
});

it('orders the groups, drops those without answers, and leaves the reply as it came', () => {
  const reply: Group[] = [
    { code: '2', applicableSkillSet: entries('B*') },
    { code: '0', applicableSkillSet: [] },
    { code: '3' },
    { code: '1', applicableSkillSet: entries('A') },
    { applicableSkillSet: entries('Z*') },
  ];
  const before = structuredClone(reply);
  const position = {};
  const chosen = chosenOptions(prepareOptions(reply), position);
  expect(chosen.map(({ code }) => code)).toEqual([undefined, '1', '2']);
  expect(chosen.every(({ currentAddressObj }) => currentAddressObj === position)).toBe(true);
  expect(skillSetsOf(chosen.slice(1))).toEqual({ 2: ['B'] });
  expect(reply).toEqual(before);
});
