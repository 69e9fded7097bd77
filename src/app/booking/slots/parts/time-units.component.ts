import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import type { ServiceTimeUnit } from '../../../home-care/data/home-care.types';
import { MomentPipe } from '../../../shared/pipes/moment';
import { periodIcon } from './period-icon';

/** The free time of a day as tiles; where a visit can't begin, they are dimmed. */
@Component({
  selector: 'app-time-units',
  imports: [IonIcon, MomentPipe],
  template: `
    @for (unit of units(); track unit.start) {
      <button
        type="button"
        [disabled]="!unit.selectable"
        [attr.aria-pressed]="unit.start === selected()"
        (click)="chosen.emit(unit)"
      >
        <ion-icon aria-hidden="true" [icon]="periodIcon(date(), unit.start)" />
        {{ unit.start | moment: 'hh:mm a' : 'HH:mm' : 'LOCALE' }}
      </button>
    }
  `,
  styleUrl: './slot-tiles.component.css',
  styles: `
    button:disabled {
      opacity: 0.5;
    }
  `,
})
export class TimeUnitsComponent {
  /** "YYYY-MM-DD" */
  readonly date = input.required<string>();
  readonly units = input.required<readonly ServiceTimeUnit[]>();
  /** "HH:mm", where the chosen visit begins. */
  readonly selected = input<string>();
  readonly chosen = output<ServiceTimeUnit>();

  protected readonly periodIcon = periodIcon;
}
