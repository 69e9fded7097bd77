import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';

import type { SlotAvailability, SlotQuery } from '../../visits/appointments/booking.types';
import { FreeTimes } from '../../visits/times/free-times';
import { ExpressClinicsService } from '../../core/requests/express-clinics.service';
import { datesFrom } from '../../core/util/dates';
import type { ServiceTimeUnit } from '../../visits/times/service-time.types';
import type { ExpressSlot } from './express-bodies';

interface Calendar {
  practitionerId: string;
  facilityId: string;
  clinicCode: string;
}

const DAYS = 10;

/** When an express clinic has time for the chosen services, in the next days. */
@Injectable()
export class ExpressTimes extends FreeTimes {
  private readonly clinics = inject(ExpressClinicsService);

  begin(query: Calendar, needed: number): void {
    this.sought.set({ query, needed });
    this.show();
  }

  override selectTime(unit: ServiceTimeUnit): ExpressSlot | undefined {
    const { facilityId: facility, clinicCode: clinic = '' } = this.sought().query;
    const visit = super.selectTime(unit);
    return visit && { ...visit, duration: this.needed(), facility, clinic };
  }

  override later(): undefined {
    return undefined;
  }

  /** Asked for without the clinic’s code, by which its ranges are found in the reply. */
  protected override ask({ clinicCode: _, ...query }: SlotQuery): Observable<SlotAvailability> {
    return this.clinics.getExpressClinicsSlots<SlotAvailability>(query);
  }

  protected override daysWith(date: string): string[] {
    return datesFrom(date, DAYS);
  }
}
