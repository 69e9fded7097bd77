import { Component, computed, inject, input, output } from '@angular/core';

import { MonthStripComponent } from '../../visits/times/month-strip.component';
import { NoTimesComponent } from '../../visits/times/no-times.component';
import { SlotTilesComponent } from '../../visits/times/slot-tiles.component';
import { UnitTilesComponent } from '../../visits/times/unit-tiles.component';
import type { BookingSlot } from '../../core/flows/booking-flow.types';
import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ServiceSlotChoice } from '../../visits/times/service-time.types';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import { PackageTimes } from './package-times';

/** Day and time of a package's visit. */
@Component({
  selector: 'app-package-slots',
  imports: [
    LoadStateComponent,
    MonthStripComponent,
    NoTimesComponent,
    SlotTilesComponent,
    TranslatePipe,
    UnitTilesComponent,
  ],
  template: `
    <app-month-strip heading="HEALTH_PKG_CRM#LABEL#SELECTDATE" [of]="times" />
    <app-load-state [of]="times.reply" [isEmpty]="isEmpty()" failedText="SLOTS#MOBILE#MESSAGE#NOTLOADED">
      <div loading>
        <h2>{{ 'HEALTH_PKG_CRM#LABEL#SELECTSLOT' | translate }}</h2>
        <app-slot-tiles />
      </div>
      <h2>{{ 'HEALTH_PKG_CRM#LABEL#SELECTSLOT' | translate }}</h2>
      @if (times.isHomeVisit()) {
        <app-unit-tiles
          [units]="times.units()"
          [date]="times.selectedDate()"
          [selected]="isSameDay() ? selected()?.time : undefined"
          (chosen)="choose(times.selectTime($event))"
        />
        @if (!times.starts().length) {
          <app-no-times [of]="times" text="SLOTS#MOBILE#LABEL#TOOSHORT" />
        }
      } @else {
        <app-slot-tiles
          [slots]="times.slots()"
          [facilities]="facilities()"
          [selected]="selectedSlot()"
          (chosen)="choose(times.selectSlot($event))"
        />
      }
      <app-no-times empty [of]="times" />
    </app-load-state>
  `,
  styles: `
    :host {
      display: block;
    }
    h2 {
      padding-block: var(--v-space-2);
    }
  `,
})
export class PackageSlotsComponent {
  protected readonly times = inject(PackageTimes);

  readonly selected = input<BookingSlot | ServiceSlotChoice>();
  readonly chosen = output<BookingSlot | ServiceSlotChoice>();

  protected readonly isEmpty = computed(
    () => !(this.times.isHomeVisit() ? this.times.units() : this.times.slots()).length,
  );
  protected readonly facilities = computed(() => [...new Set(this.times.slots().map(({ facility }) => facility))]);
  protected readonly isSameDay = computed(() => this.selected()?.date === this.times.selectedDate());
  protected readonly selectedSlot = computed(() =>
    this.times.slots().find(({ date, time }) => date === this.selected()?.date && time === this.selected()?.time),
  );

  protected choose(choice: BookingSlot | ServiceSlotChoice | undefined): void {
    if (choice) this.chosen.emit(choice);
  }
}
