import { TestBed } from '@angular/core/testing';

import { TimeZones } from '../../core/settings/time-zones';
import { FormerTimeComponent } from './former-time.component';

it.each([
  ['2026-04-14 10:30', 'Asia/Riyadh', '14 Apr 2026, 10:30 AM timezone_facility'],
  ['2026-04-14 10:30', 'UTC', '14 Apr 2026, 10:30 AM'],
  ['2026-04-14', 'Asia/Riyadh', '14 Apr 2026'],
] as const)('a former time of %s in %s, read in UTC: %s', (time, zone, text) => {
  TestBed.inject(TimeZones).setDefaultTimezone(zone);
  const fixture = TestBed.createComponent(FormerTimeComponent);
  fixture.componentRef.setInput('time', time);
  fixture.detectChanges();
  expect((fixture.nativeElement as HTMLElement).textContent.replace(/\s+/g, ' ').trim()).toBe(text);
});
