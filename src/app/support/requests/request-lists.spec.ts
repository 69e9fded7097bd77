import { TestBed } from '@angular/core/testing';

import { signedIn } from '../../../testing/signed-in';
import type { ErVisit } from '../../clinic-services/data/clinic-service.types';
import { environment } from '../../core/environment';
import { LanguageService } from '../../core/language/language.service';
import { listErVisits } from './er-visits';
import { ServiceRequestListService } from './service-request-list.service';
import { staticMapUrl } from './static-map-url';

const MINUTE = 60_000;
const nobody = () => undefined;

it.each(['en', 'ar'])('groups requests by how their time reads (%s)', (language) => {
  signedIn();
  vi.spyOn(TestBed.inject(LanguageService), 'getCurrentLanguage').mockReturnValue(language);
  const ago = (reqId: string, minutes: number) => ({
    reqId,
    dttm: new Date(Date.now() - minutes * MINUTE).toISOString(),
  });
  const groups = TestBed.inject(ServiceRequestListService).groupList([
    ago('older', 110),
    ago('days', 3 * 24 * 60),
    ago('newer', 100),
    ago('hour', 60),
    ago('to come', -300),
  ]);
  const ids = groups.map(({ list }) => list.map(({ reqId }) => reqId));
  expect(ids).toEqual([['to come'], ['hour'], ['newer', 'older'], ['days']]);
  expect(new Set(groups.map(({ label }) => label)).size).toBe(4);
});

it.each<[string, ErVisit, string | undefined]>([
  ['nothing paid', { billingGroupCode: 'CASH' }, 'P'],
  ['cash with a receipt', { billingGroupCode: 'CASH', paidAmount: '300', receiptNo: 'R1' }, 'P'],
  ['cash without one', { billingGroupCode: 'CASH', paidAmount: '300' }, undefined],
  ['all paid by the insurer', { billingGroupCode: 'RIMAL', paidAmount: '300.00', totalAmount: 300 }, 'A'],
  ['a part paid', { billingGroupCode: 'RIMAL', paidAmount: 180, totalAmount: '300' }, 'PA'],
  ['nothing paid by the insurer', { billingGroupCode: 'RIMAL', paidAmount: 0, totalAmount: 300 }, undefined],
])('tells of an emergency visit with %s', (_, visit, status) => {
  const [, entry] = listErVisits([{ ...visit, dttm: '2026-03-03 10:00' }], nobody);
  expect(entry).toMatchObject({ listType: 'appt', _serviceStatus: status });
});

it('puts emergency visits under their months, the newest first', () => {
  const visits = ['2024-02-01 08:00', '2024-03-03 09:00', '2024-02-28 23:10'].map((dttm) => ({ dttm }));
  const outline = listErVisits(visits, nobody).map((entry) => (entry.listType === 'header' ? entry.id : entry['dttm']));
  expect(outline).toEqual(['202403', '2024-03-03 09:00', '202402', '2024-02-28 23:10', '2024-02-01 08:00']);
});

it.each([
  ['https://maps.example/?q=24.7136,46.6753', '24.7136,46.6753'],
  ['24.7136,46.6753', '24.7136,46.6753'],
  ['https://maps.example/?q=24.7&key=another&zoom=1', '24.7&key=another&zoom=1'],
])('takes the place of %s, and nothing else, into the address of the map', (location, center) => {
  const url = new URL(staticMapUrl(location, 'K'));
  expect(url.href.startsWith(`${environment.STATIC_MAP_URL}?center=`)).toBe(true);
  expect([...url.searchParams]).toEqual([
    ['center', center],
    ['zoom', '14'],
    ['size', '300x150'],
    ['key', 'K'],
  ]);
});
