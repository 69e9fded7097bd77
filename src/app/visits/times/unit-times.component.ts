import { Component, input, output } from '@angular/core';

import { TranslatePipe } from '../../core/translate/translate.pipe';
import type { ServiceTimeUnit } from './service-time.types';
import { LoadStateComponent } from '../../shared/widgets/load-state/load-state.component';
import type { FreeTimes } from './free-times';
import { NoTimesComponent } from './no-times.component';
import { SlotTilesComponent } from './slot-tiles.component';
import { UnitTilesComponent } from './unit-tiles.component';

/** When a visit can begin on a day, and how long it takes. */
@Component({
  selector: 'app-unit-times',
  imports: [LoadStateComponent, NoTimesComponent, SlotTilesComponent, TranslatePipe, UnitTilesComponent],
  template: `
    <div class="v-section">
      <h2>{{ heading() | translate }}</h2>
      @if (of().needed(); as minutes) {
        <p class="v-quiet">{{ minutes | translate: 'COUNTED' : 'MINUTES' }}</p>
      }
    </div>
    <app-load-state [of]="of().reply" [isEmpty]="!units().length" failedText="SLOTS#MOBILE#MESSAGE#NOTLOADED">
      <app-slot-tiles loading />
      <app-unit-tiles
        [units]="units()"
        [date]="of().selectedDate()"
        [selected]="selected()"
        (chosen)="chosen.emit($event)"
      />
      @if (!of().starts().length) {
        <app-no-times [of]="of()" text="SLOTS#MOBILE#LABEL#TOOSHORT" />
      }
      <app-no-times empty [of]="of()" />
    </app-load-state>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class UnitTimesComponent {
  /** Label key. */
  readonly heading = input('HOMECARESLOT#MOBILE#LABEL#CHOOSETIME');
  readonly of = input.required<FreeTimes>();
  readonly units = input.required<readonly ServiceTimeUnit[]>();
  /** The start of the chosen one. */
  readonly selected = input<string>();
  readonly chosen = output<ServiceTimeUnit>();
}
