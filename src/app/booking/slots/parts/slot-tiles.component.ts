import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSkeletonText } from '@ionic/angular/ion-skeleton-text';
import { cloudyNightOutline, moonOutline, partlySunnyOutline, sunnyOutline } from 'ionicons/icons';

import type { BookingSlot } from '../../../core/flows/booking-flow.types';
import { MomentPipe } from '../../../shared/pipes/moment';
import { type SlotPeriod, checkSlotPeriod } from '../slot-parsing';

const PERIOD_ICONS: Record<SlotPeriod, string> = {
  MORNING: partlySunnyOutline,
  NOON: sunnyOutline,
  EVENING: cloudyNightOutline,
  NIGHT: moonOutline,
};

/** The times of a day as tiles; without times, the outlines of those to come. */
@Component({
  selector: 'app-slot-tiles',
  imports: [IonIcon, IonSkeletonText, MomentPipe],
  template: `
    @for (slot of slots(); track slot) {
      <button
        type="button"
        [class.forced]="slot.type === 'F'"
        [attr.aria-pressed]="slot === selected()"
        (click)="chosen.emit(slot)"
      >
        <ion-icon aria-hidden="true" [icon]="iconOf(slot)" />
        {{ slot.time | moment: 'hh:mm a' : 'HH:mm' : 'LOCALE' }}
      </button>
    } @empty {
      @for (placeholder of placeholders; track $index) {
        <ion-skeleton-text animated aria-hidden="true" />
      }
    }
  `,
  styleUrl: './slot-tiles.component.css',
  host: { '[attr.aria-busy]': '!slots()' },
})
export class SlotTilesComponent {
  readonly slots = input<BookingSlot[]>();
  readonly selected = input<BookingSlot>();
  readonly chosen = output<BookingSlot>();

  protected readonly placeholders = Array.from({ length: 30 });

  protected iconOf({ date, time }: BookingSlot): string {
    return PERIOD_ICONS[checkSlotPeriod(date, time) ?? 'NOON'];
  }
}
