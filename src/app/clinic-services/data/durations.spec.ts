import type { RecommendedService } from './clinic-service.types';
import { noteDurations } from './durations';

const service = (orderCategory: string, serviceTime?: string): RecommendedService => ({
  orderCategory,
  catalogueCode: 'X',
  ...(serviceTime !== undefined && { careElement: { serviceTime } }),
});

it.each<[string, string[], number, { serviceDuration: string; averageDuration: string }]>([
  ['LB', ['15', '20'], 0, { serviceDuration: '18', averageDuration: '18' }],
  ['RD', ['15', '20 min'], 0, { serviceDuration: '35', averageDuration: '18' }],
  ['LB', ['5'], 0, { serviceDuration: '5', averageDuration: '5' }],
  ['LB', ['5'], 10, { serviceDuration: '10', averageDuration: '10' }],
  ['RD', ['5'], 10, { serviceDuration: '5', averageDuration: '5' }],
  ['RD', ['soon'], 10, { serviceDuration: '0', averageDuration: '0' }],
])('%s with services of %j minutes, at least %i', (code, times, least, expected) => {
  const services = times.map((time) => service(code, time));
  expect(noteDurations(services, least)).toEqual({
    [code]: { maxServiceDuration: expected.serviceDuration, ...expected },
  });
  expect(services.every(({ serviceDuration }) => serviceDuration === expected.serviceDuration)).toBe(true);
});

it('an hour takes 60 minutes', () => {
  const scan = { ...service('RD'), careElement: { serviceTime: '1', servicetimehm: 'H' } };
  expect(noteDurations([scan, service('RD', '15')])).toMatchObject({ RD: { serviceDuration: '75' } });
});

it('counts no minutes for a service that the catalogue lacks, and groups those without a directive', () => {
  expect(noteDurations([service('', '20'), service('')])).toMatchObject({ OTHERS: { serviceDuration: '20' } });
});
