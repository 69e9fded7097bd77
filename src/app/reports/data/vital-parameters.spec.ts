import type { Observation } from '../../records/data/records.types';
import { newestOfEach, vitalParameters } from './vital-parameters';

it('each vital sign has its readings, newest first; codes that are numbers lead, and 0 is no reading', () => {
  const reading = (eventCode: string, reportDateTime: string, resultNum: unknown) =>
    ({ eventCode, reportDateTime, resultNum }) as Observation;
  const readings = [
    reading('HR', '2026-03-01 08:00', 70),
    reading('101', '2026-02-01 08:00', '5.4'),
    reading('WT', '2026-03-05 08:00', 64),
    reading('HR', '2026-03-04 08:00', 72),
    reading('7', '2026-01-01 08:00', 1),
    reading('WT', '2026-03-06 08:00', '0'),
    reading('TEMP', '2026-03-06 08:00', ''),
  ];
  const [{ list }] = vitalParameters({ list: readings, isWhole: true });
  expect(list.map(({ eventCode, _data }) => [eventCode, ..._data.map(({ resultNum }) => resultNum)])).toEqual([
    ['7', 1],
    ['101', '5.4'],
    ['WT', 64],
    ['HR', 72, 70],
  ]);
});

it('readings of 0 alone are no empty list while another hospital is silent', () => {
  const list = [{ eventCode: 'HR', resultNum: 0 }];
  expect(vitalParameters({ list, isWhole: true })).toEqual([{ list: [], isWhole: true }]);
  expect(() => vitalParameters({ list, isWhole: false })).toThrow();
});

it.each([
  ['/10', 0, [0, 6]],
  ['/10', '0', ['0', 6]],
  ['/10', '', [6]],
  ['/min', 0, [6]],
  [undefined, 0, [6]],
])('in the unit %s a newer %j leaves the readings %j', (uom, resultNum, expected) => {
  const list = [resultNum, 6].map((value) => ({ eventCode: 'PAIN', uom, resultNum: value }));
  const [{ list: found }] = vitalParameters({ list, isWhole: true });
  expect(found[0]._data.map((reading) => reading.resultNum)).toEqual(expected);
});

it('the newest of several readings, as a care plan lists them, is the newest with a value', () => {
  const entries = [null, 0, 5.4, 6].map((resultNum) => ({ eventCode: 'GLU', uom: 'mmol/L', resultNum }));
  const [glucose] = newestOfEach(entries);
  expect([glucose.resultNum, glucose._data.length]).toEqual([5.4, 4]);
});
