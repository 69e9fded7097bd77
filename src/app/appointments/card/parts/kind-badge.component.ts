import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { APPT_TYPE_BADGES } from '../../../core/constants/icons';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

const REMINDER = './assets/icon/notification/reminder.svg';

/** Names the kind of an appointment, in the colour of the text around it. */
@Component({
  selector: 'app-kind-badge',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (icon(); as icon) {
      <i [style.--icon]="'url(' + icon + ')'"></i>
    }
    <span>{{ alert() || (heading() ?? badge()?.title | translate) }} <ng-content /></span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--v-space-2);
      font: var(--v-type-caption);
    }
    i {
      flex: none;
      width: 18px;
      height: 18px;
      background: currentColor;
      -webkit-mask: var(--icon) center / contain no-repeat;
      mask: var(--icon) center / contain no-repeat;
    }
  `,
})
export class KindBadgeComponent {
  readonly kind = input.required<string>();
  /** Label key, for a card that names its kind in another way. */
  readonly heading = input<string>();
  /** What an alert says of the appointment; it stands in place of the kind. */
  readonly alert = input<string>();

  protected readonly badge = computed(() => APPT_TYPE_BADGES[this.kind()]);
  protected readonly icon = computed(() => (this.alert() ? REMINDER : this.badge()?.icon));
}
