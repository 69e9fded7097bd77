import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { APPT_TYPE_BADGES } from '../../../core/constants/icons';
import { TranslatePipe } from '../../../core/translate/translate.pipe';

/** Names the kind of an appointment, in the colour of the text around it. */
@Component({
  selector: 'app-kind-badge',
  imports: [TranslatePipe],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    @if (badge(); as badge) {
      <i [style.--icon]="'url(' + badge.icon + ')'"></i>
      {{ badge.title | translate }}
    }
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

  protected readonly badge = computed(() => APPT_TYPE_BADGES[this.kind()]);
}
