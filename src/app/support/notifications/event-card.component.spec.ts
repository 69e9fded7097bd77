import { TestBed } from '@angular/core/testing';

import { provideMemoryStore } from '../../../testing/memory-store';
import type { AlertEvent } from '../data/alert.types';
import { EventCardComponent } from './event-card.component';

it('says that a visit is paid, but not how: the server doesn’t tell', () => {
  TestBed.configureTestingModule({ providers: [provideMemoryStore()] });
  const fixture = TestBed.createComponent(EventCardComponent);
  const notificationContent = { middleTitle: 'Your last visit', paymentStatus: 'Paid' };
  fixture.componentRef.setInput('event', { notificationContent } as unknown as AlertEvent);
  fixture.detectChanges();
  const facts = (fixture.nativeElement as HTMLElement).querySelector('.facts')!;
  expect(facts.textContent.trim().replace(/\s+/g, ' ')).toBe('APPTCARD#APPT#PAYMENT Paid');
});
