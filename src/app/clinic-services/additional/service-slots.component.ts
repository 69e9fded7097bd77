import { Component, inject, input, output } from '@angular/core';
import { calendarOutline } from 'ionicons/icons';

import { MonthStripComponent } from '../../booking/slots/month-strip.component';
import { SlotTilesComponent } from '../../booking/slots/parts/slot-tiles.component';
import { UnitTilesComponent } from '../../booking/slots/parts/unit-tiles.component';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ServiceSlotChoice, ServiceTimeUnit } from '../../home-care/data/home-care.types';
import { EmptyStateComponent } from '../../shared/widgets/empty-state.component';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import type { ClinicServiceDirective } from '../data/clinic-service.types';
import { ServiceTimes } from './service-times';

/** Day and time of the services. */
@Component({
  selector: 'app-clinic-service-slots',
  imports: [
    EmptyStateComponent,
    LoadStateComponent,
    MonthStripComponent,
    SlotTilesComponent,
    TranslatePipe,
    UnitTilesComponent,
  ],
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
    <app-month-strip
      heading="HOMECARESLOT#MOBILE#LABEL#SCHEDULES"
      [month]="times.month()"
      [dates]="times.dates()"
      [selectedDate]="times.selectedDate()"
      [freeDates]="times.freeDates()"
      [fullDates]="times.fullDates()"
      [isStill]="times.times.state() === 'loading'"
      (dateChosen)="times.chooseDate($event)"
      (monthChosen)="times.chooseMonth($event)"
    />
    <div class="v-section">
      <h2>{{ 'HOMECARESLOT#MOBILE#LABEL#CHOOSETIME' | translate }}</h2>
      @if (times.totalEstimatedTime(); as minutes) {
        <p class="v-quiet">{{ minutes | translate: 'NUMBERS' }} {{ 'MINUTES' | translate }}</p>
      }
    </div>
    <app-load-state [of]="times.times" failedText="SLOTS#MOBILE#MESSAGE#NOTLOADED">
      <app-slot-tiles loading />
      <app-unit-tiles
        [units]="times.units()"
        [date]="times.selectedDate()"
        [selected]="selected()?.date === times.selectedDate() ? selected()?.time : undefined"
        (chosen)="selectTime($event)"
      />
      <app-empty-state empty [icon]="calendarIcon" text="SLOTS#MOBILE#LABEL#NOSLOTS" />
    </app-load-state>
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

  protected readonly calendarIcon = calendarOutline;

  protected selectTime(unit: ServiceTimeUnit): void {
    const choice = this.times.selectTime(unit);
    if (choice) this.chosen.emit(choice);
  }
}
