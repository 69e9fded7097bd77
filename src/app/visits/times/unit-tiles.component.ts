import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import type { ServiceTimeUnit } from './service-time.types';
import { ShownPipe } from '../../shared/pipes/moment';
import { periodIcon } from './period-icon';

/** The units of time of a day as tiles. A visit can't begin with those that are dimmed. */
@Component({
  selector: 'app-unit-tiles',
  imports: [IonIcon, ShownPipe],
  template: `
    @for (unit of units(); track unit.start) {
      <button
        type="button"
        [disabled]="!unit.selectable"
        [attr.aria-pressed]="unit.start === selected()"
        (click)="chosen.emit(unit)"
      >
        <ion-icon aria-hidden="true" [icon]="periodIcon(date(), unit.start)" />
        {{ unit.start | shown: 'TIME' : 'HH:mm' }}
      </button>
    }
  `,
  styleUrl: './slot-tiles.component.css',
})
export class UnitTilesComponent {
  readonly units = input.required<readonly ServiceTimeUnit[]>();
  /** "YYYY-MM-DD" */
  readonly date = input.required<string>();
  /** The start of the chosen one. */
  readonly selected = input<string>();
  readonly chosen = output<ServiceTimeUnit>();

  protected readonly periodIcon = periodIcon;
}
