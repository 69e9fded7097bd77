import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { checkmarkCircle, closeCircle, time } from 'ionicons/icons';

import { TranslatePipe } from '../../../shared/translate/translate.pipe';
import type { Status } from '../card-model';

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
