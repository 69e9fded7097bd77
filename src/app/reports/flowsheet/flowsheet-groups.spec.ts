import { flowsheetGroups } from './flowsheet-groups';

it('a flowsheet has a row for each result and a column for each time, newest first', () => {
  const entry = (eventClass: string, eventDesc: string, reportDateTime: string, resultNum: number) => ({
    eventClass,
    eventDesc,
    reportDateTime,
    resultNum,
    eventCode: '',
  });
  const groups = flowsheetGroups([
    entry('A', 'Pulse', '2026-03-01 08:00', 70),
    entry('B', 'Sodium', '2026-03-01 08:00', 140),
    entry('A', 'Weight', '2026-03-04 08:00', 64),
    entry('A', 'Pulse', '2026-03-04 08:00', 72),
    entry('A', 'Pulse', '2026-03-04 08:00', 99),
  ]);
  expect(groups.map(({ eventClass }) => eventClass)).toEqual(['A', 'B']);
  expect(groups[0]).toMatchObject({
    rows: ['Pulse', 'Weight'],
    columns: ['2026-03-04 08:00', '2026-03-01 08:00'],
    data: [
      [{ resultNum: 72 }, { resultNum: 70 }],
      [{ resultNum: 64 }, undefined],
    ],
  });
});
