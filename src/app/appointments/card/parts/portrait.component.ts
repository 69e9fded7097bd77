import { Component, input } from '@angular/core';

import type { Appointment } from '../../../core/flows/appointment.types';
import { APPT_TYPE_BADGES } from '../../../core/constants/icons';
import { MasterTranslatePipe } from '../../../core/translate/master-translate.pipe';

/** The doctor in an arch; a package or a visit at home has the icon of its kind. */
@Component({
  selector: 'app-card-portrait',
  imports: [MasterTranslatePipe],
  template: `
    @let kind = appointment()._headerType;
    @if (kind === 'HC' || kind === 'HLTHPKG') {
      <span class="v-arch" [class.package]="kind === 'HLTHPKG'"><img [src]="badges[kind]?.icon" alt="" /></span>
    } @else {
      <img
        class="v-arch"
        alt=""
        [src]="appointment().resourceId | masterTranslate: 'PRACTIMG' : null : appointment().facilityId"
      />
    }
  `,
  styles: `
    :host {
      flex: none;
      width: 52px;
    }
    :host .v-arch {
      width: 100%;
    }
    span {
      display: grid;
      place-items: center;
      background: var(--v-homecare);
    }
    .package {
      background: var(--v-package);
    }
    span img {
      width: 50%;
    }
  `,
})
export class PortraitComponent {
  readonly appointment = input.required<Appointment>();

  protected readonly badges = APPT_TYPE_BADGES;
}
