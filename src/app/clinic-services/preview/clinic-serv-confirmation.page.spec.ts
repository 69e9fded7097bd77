import { TestBed } from '@angular/core/testing';

import { signInFamily, SON } from '../../../testing/family';
import type { Appointment } from '../../core/flows/appointment.types';
import { ClinicFlowStore } from '../data/clinic-flow.store';
import { ClinicServConfirmationPage } from './clinic-serv-confirmation.page';

function show(details: Partial<Appointment>): string {
  signInFamily();
  const flow = TestBed.inject(ClinicFlowStore);
  const apptDtl = { appointmentId: 'A1', ...details };
  flow.setSelectedService({ apptDtl, concepts: [], directiveCode: '7', service: 'Tests' });
  flow.setSelectedPatForAS(SON);
  flow.updateFlowResources('slot', { date: '2024-07-14', time: '16:05', startTime: '16:05' });
  flow.updateFlowResources('serviceList', [
    { code: 'A', name: 'Iron', directiveCode: '7', serviceCost: 150.5 },
    { code: 'B', name: 'Chest', directiveCode: '8', serviceCost: 99 },
  ]);
  const fixture = TestBed.createComponent(ClinicServConfirmationPage);
  fixture.detectChanges();
  const element = fixture.nativeElement as HTMLElement;
  element.querySelector<HTMLElement>('[aria-expanded]')!.click();
  fixture.detectChanges();
  return element.textContent.replace(/\s+/g, ' ');
}

it('shows the services of the directive that was booked, and what is to be paid', () => {
  const text = show({ paymentAmt: '173.08' });
  expect(text).toMatch(/Yousef.*Tests.*Iron SAR 150\.50.*14 Jul 2024, 04:05 PM.*173\.08/);
  expect(text).not.toContain('Chest');
});

it('says that an order is paid only where it is', () => {
  const paid = 'Amount paid';
  expect(show({ paymentAmt: 173, paymentDetail: { status: 'PAID' } })).toContain(paid);
  TestBed.resetTestingModule();
  expect(show({ paymentAmt: 173 })).not.toContain(paid);
});

it('names no payment where there was none', () => {
  expect(show({ paymentAmt: 0 })).not.toContain('CLINIC#SERVICE#REVIEW#LABEL#PAYMENT#DTLS');
});
