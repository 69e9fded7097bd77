import type { Directive } from '../../core/master/master.types';
import { getGroupedConcepts } from './grouped-concepts';

const concept = (code: string, careElementType: string) => ({
  code,
  careElementType,
  facilities: [{ facilityId: `at ${code}` }],
});

function group(rule: string | undefined, services: string[]) {
  const directives: Directive[] = [
    {
      code: 'LB',
      serviceAppointmentBookingGrp: rule,
      concepts: [concept('A', 'LAB'), concept('B', 'XRAY'), concept('C', 'LAB'), concept('D', 'LAB')],
    },
  ];
  const catalogue = {
    getAllDirectives: () => directives,
    findDirective: (_: Directive[], { directiveCode }: { directiveCode?: string }) =>
      directives.find(({ code }) => code === directiveCode),
  };
  const lines = services.map((path) => {
    const [directiveCode, conceptCode] = path.split(' ');
    return { directiveCode, conceptCode };
  });
  const found = getGroupedConcepts(catalogue, lines[0], lines);
  return [found.concept.map(({ code }) => code), found.applicableFacilities.map(({ facilityId }) => facilityId)];
}

it.each<[string | undefined, string[], unknown]>([
  ['CS', ['LB C', 'LB A', 'LB B', 'RD D'], [['A', 'B', 'C'], ['at C']]],
  ['CET', ['LB A', 'LB B', 'LB C'], [['A', 'C'], ['at A']]],
  ['CET', ['LB X', 'LB A'], [[], []]],
  [undefined, ['LB B', 'LB A'], [['B'], ['at B']]],
  [undefined, ['XX B', 'LB A'], [[], []]],
])('rule %s, services %j: books %j', (rule, services, found) => {
  expect(group(rule, services)).toEqual(found);
});

it('reads the lines of a subscription, which name their codes otherwise', () => {
  const directive: Directive = { code: 'LB', concepts: [concept('A', 'LAB')] };
  const catalogue = { getAllDirectives: () => [directive], findDirective: () => undefined };
  const line = { serviceInd: 'LB', serviceCode: 'A' };
  expect(getGroupedConcepts(catalogue, line, [line]).concept).toEqual(directive.concepts);
});
