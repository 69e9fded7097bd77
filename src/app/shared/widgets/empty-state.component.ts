import { Component, booleanAttribute, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

import { TranslatePipe } from '../../core/translate/translate.pipe';

/** Stands where there is nothing to show: an arch, one strong line, one small line, and at most one soft button. */
@Component({
  selector: 'app-empty-state',
  imports: [IonIcon, TranslatePipe],
  template: `
    <span class="v-empty-arch"><ion-icon [icon]="icon()" aria-hidden="true" /></span>
    <div>
      <p class="v-strong">{{ text() | translate }}</p>
      @if (hint(); as key) {
        <p class="v-small v-quiet">{{ key | translate }}</p>
      }
      <div class="step"><ng-content /></div>
    </div>
  `,
  styles: `
    .v-small {
      margin-top: var(--v-space-1);
    }
    .step:not(:empty) {
      margin-top: var(--v-space-4);
    }
    :host(.v-card) {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--v-space-4);
    }
    :host(.v-card) > div {
      flex: 1 1 8rem;
    }
    :host(.v-card) .v-empty-arch {
      width: 60px;
      height: 72px;
      margin: 0;
      font-size: 28px;
    }
    :host(.v-card) .step:not(:empty) {
      margin-top: var(--v-space-2);
    }
  `,
  host: { '[class]': "compact() ? 'v-card' : 'v-empty'", role: 'status' },
})
export class EmptyStateComponent {
  /** An outline icon, as imported from `ionicons/icons`. */
  readonly icon = input.required<string>();
  /** Label key. */
  readonly text = input.required<string>();
  /** Label key. */
  readonly hint = input<string>();
  /** A low card, for one part of a page. */
  readonly compact = input(false, { transform: booleanAttribute });
}
