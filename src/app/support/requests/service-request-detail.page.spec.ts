import { TestBed } from '@angular/core/testing';

import { signedIn } from '../../../testing/signed-in';
import { NavParams } from '../../core/navigation/nav-params';
import { ServiceRequestDetailPage } from './service-request-detail.page';

it.each([
  ['0', '-'],
  ['0.00', '-'],
  [0, '-'],
  [undefined, '-'],
  ['45.00', '45.00'],
])('shows charges of %j as %s', (amount, shown) => {
  signedIn();
  const service = { reqId: '1', reqType: 'APPT', reqBody: { amount, gatewayRefNo: 'G1' } };
  vi.spyOn(TestBed.inject(NavParams), 'take').mockReturnValue({ service });
  const fixture = TestBed.createComponent(ServiceRequestDetailPage);
  fixture.detectChanges();
  const rows = [...(fixture.nativeElement as HTMLElement).querySelectorAll('.v-card:last-child bdi')];
  expect(rows.map(({ textContent }) => textContent)).toEqual([shown, 'G1']);
});

it('tells the preferred day as it tells all others', () => {
  signedIn();
  const reqBody = { preferredAppointmentDate: '2027-05-17' };
  const service = { reqId: '1', reqType: 'APPT', reqBody, dttm: '2027-05-11 08:11' };
  vi.spyOn(TestBed.inject(NavParams), 'take').mockReturnValue({ service });
  const fixture = TestBed.createComponent(ServiceRequestDetailPage);
  fixture.detectChanges();
  const { textContent } = fixture.nativeElement as HTMLElement;
  expect(textContent).toContain('17 May 2027');
  expect(textContent).toContain('11 May 2027, 08:11');
});
