import { inOrder, visitGroups } from './visit-groups';

it('puts the visit that began last first, each with its oldest report first', () => {
  const reports = [
    ['A', '2026-05-05 08:00'],
    ['A', '2026-05-01 08:00'],
    ['B', '2026-05-04 08:00'],
    ['A', '2026-05-03 08:00'],
  ].map(([encounterId, reportDateTime]) => ({ encounterId, reportDateTime }));
  const days = visitGroups(inOrder(reports)).map(({ encounterId, list }) => [
    encounterId,
    ...list.map(({ reportDateTime }) => Number(reportDateTime!.slice(8, 10))),
  ]);
  expect(days).toEqual([
    ['B', 4],
    ['A', 1, 3, 5],
  ]);
});

it('keeps two hospitals’ visits with one number apart', () => {
  const reports = ['10', '20', '10'].map((facilityId, index) => ({
    facilityId,
    encounterId: 'A',
    reportId: `${index}`,
  }));
  const ids = visitGroups(reports).map(({ list }) => list.map(({ reportId }) => reportId));
  expect(ids).toEqual([['0', '2'], ['1']]);
});
