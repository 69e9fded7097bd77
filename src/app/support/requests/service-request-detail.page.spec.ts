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
