import { Injectable } from '@angular/core';
import type { Facility, Zone } from '../master/master.types';
import { deviceZone } from '../util/device-clock';

/** The zone in which each facility's wall times are meant. */
@Injectable({ providedIn: 'root' })
export class TimeZones {
  private readonly zones = new Map<string, Zone>();
  private defaultZone: Zone | undefined;

  setFacilitiesTimezone(facilities: Facility[]): void {
    for (const facility of facilities) {
      const zone = facility.facilityControls?.schedulingRules?.defaultTimezone;
      if (zone) this.zones.set(facility.facilityId, zone);
    }
  }

  setDefaultTimezone(zone: Zone): void {
    this.defaultZone = zone;
  }

  /** The facility's zone, else the configured one, else the device's. */
  getFacilityTimezone(facilityId: string | null | undefined): Zone {
    return this.zones.get(facilityId ?? '') ?? this.defaultZone ?? deviceZone();
  }
}
