import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { alertCircle, checkmarkCircle, closeCircle, time } from 'ionicons/icons';

import { TranslatePipe } from '../../core/translate/translate.pipe';

/** "partial" warns as well, but of something that has ended. */
export type Tone = 'success' | 'warning' | 'partial' | 'danger' | 'neutral';

export interface Status {
  /** Label key. */
  label: string;
  tone: Tone;
}

/** A state in its colour, with an icon: colour never speaks alone. */
@Component({
  selector: 'app-status-badge',
  imports: [IonIcon, TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (icons[status().tone]; as icon) {
      <ion-icon [icon]="icon" aria-hidden="true" />
    }
    {{ status().label | translate }}
  `,
  styles: `
    ion-icon {
      flex: none;
    }
  `,
  host: { class: 'v-badge', '[class]': "'v-' + (status().tone === 'partial' ? 'warning' : status().tone)" },
})
export class StatusBadgeComponent {
  readonly status = input.required<Status>();

  protected readonly icons = {
    success: checkmarkCircle,
    warning: time,
    partial: alertCircle,
    danger: closeCircle,
    neutral: null,
  };
}
