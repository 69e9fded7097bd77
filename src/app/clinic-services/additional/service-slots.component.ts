import { Component, inject, input, output } from '@angular/core';

import { MonthStripComponent } from '../../visits/times/month-strip.component';
import { UnitTimesComponent } from '../../visits/times/unit-times.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ServiceSlotChoice, ServiceTimeUnit } from '../../visits/times/service-time.types';
import type { ClinicServiceDirective } from '../data/clinic-service.types';
import { ServiceTimes } from './service-times';

/** Day and time of the services. */
@Component({
  selector: 'app-clinic-service-slots',
  imports: [MonthStripComponent, TranslatePipe, UnitTimesComponent],
  template: `
    @let service = directive();
    <div class="v-row">
      @if (service.icon; as picture) {
        <span class="v-icon-square"><img [src]="picture" alt="" width="28" height="28" /></span>
      }
      <p class="v-grow">
        <span class="v-small v-quiet">{{ 'CLINICSERVICE#PREVIEW#ER#LABEL#SERVICE' | translate }}</span><br />
        <b class="v-strong">{{
          (service.directiveGroupLocale?.names | translate: 'LOCALE' : 'name') || service.service
        }}</b>
      </p>
    </div>
    <app-month-strip heading="HOMECARESLOT#MOBILE#LABEL#SCHEDULES" [of]="times" />
    <app-unit-times
      [of]="times"
      [units]="times.starts()"
      [selected]="selected()?.date === times.selectedDate() ? selected()?.time : undefined"
      (chosen)="selectTime($event)"
    />
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class ClinicServiceSlotsComponent {
  protected readonly times = inject(ServiceTimes);

  readonly directive = input.required<ClinicServiceDirective>();
  readonly selected = input<ServiceSlotChoice>();
  readonly chosen = output<ServiceSlotChoice>();

  protected selectTime(unit: ServiceTimeUnit): void {
    const choice = this.times.selectTime(unit);
    if (choice) this.chosen.emit(choice);
  }
}
