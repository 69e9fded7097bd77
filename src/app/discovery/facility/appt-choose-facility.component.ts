import { Component, input, output } from '@angular/core';

import { MasterTranslatePipe } from '../../core/translate/master-translate.pipe';

/** Facilities as a grid of cards, two in a row. */
@Component({
  selector: 'app-appt-choose-facility',
  imports: [MasterTranslatePipe],
  template: `
    @for (facility of facilities(); track $index) {
      <button type="button" class="v-card" (click)="close.emit({ facility })">
        <img src="./assets/icon/appointment/hos_dummy_clr.svg" alt="" width="48" height="48" />
        <span class="v-strong">{{ facility.facilityId | masterTranslate: 'FACNAME' }}</span>
        <span class="address v-small v-quiet" dir="auto">{{
          facility.facilityId | masterTranslate: 'FACADDRESS'
        }}</span>
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(max(8rem, 40%), 1fr));
      grid-auto-rows: 1fr;
      gap: var(--v-space-3);
    }
    button {
      display: flex;
      flex-direction: column;
      overflow-wrap: anywhere;
    }
    img {
      margin-bottom: var(--v-space-2);
      border-radius: var(--v-radius-s);
    }
    .address {
      max-width: 100%;
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
  `,
})
export class ApptChooseFacilityComponent<T extends { facilityId: string }> {
  readonly facilities = input.required<T[]>();
  readonly close = output<{ facility: T }>();
}
