import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { checkmarkCircle, closeCircle, time } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';

export interface Status {
  /** Label key. */
  label: string;
  tone: 'success' | 'warning' | 'danger';
}

/** A state in its colour, with an icon: colour never speaks alone. */
@Component({
  selector: 'app-status-badge',
  imports: [IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `<ion-icon [icon]="icons[status().tone]" aria-hidden="true" />{{ status().label | translate }}`,
  styles: `
    ion-icon {
      flex: none;
    }
  `,
  host: { class: 'v-badge', '[class]': "'v-' + status().tone" },
})
export class StatusBadgeComponent {
  readonly status = input.required<Status>();

  protected readonly icons = { success: checkmarkCircle, warning: time, danger: closeCircle };
}
