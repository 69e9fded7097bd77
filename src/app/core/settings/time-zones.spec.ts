import { TestBed } from '@angular/core/testing';
import type { Facility, Zone } from '../master/master.types';
import { TimeZones } from './time-zones';

const facility = (facilityId: string, defaultTimezone?: Zone): Facility => ({
  facilityId,
  facilityName: [],
  facilityControls: { schedulingRules: { defaultTimezone } },
});

it("knows a facility's zone, else the configured one, else the device's", () => {
  const zones = TestBed.inject(TimeZones);
  zones.setFacilitiesTimezone([facility('10', 'Asia/Dubai'), facility('20')]);
  expect([zones.getFacilityTimezone('10'), zones.getFacilityTimezone('20')]).toEqual(['Asia/Dubai', 'UTC']);
  zones.setDefaultTimezone('Asia/Riyadh');
  expect([zones.getFacilityTimezone('10'), zones.getFacilityTimezone('20')]).toEqual(['Asia/Dubai', 'Asia/Riyadh']);
});
