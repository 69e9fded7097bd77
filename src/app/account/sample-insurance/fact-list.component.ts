import { ChangeDetectionStrategy, Component, booleanAttribute, input } from '@angular/core';

import type { Fact } from './sample-data';

/** Rows of label and value. Each text is isolated, so that its colon stays at its end in a mirrored page. */
@Component({
  selector: 'app-fact-list',
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <dl class="v-price v-small">
      @for (fact of facts(); track $index) {
        <div [class.v-sum]="$last && endsInSum()">
          <dt>
            <bdi>{{ fact[0] }}</bdi>
          </dt>
          <dd>
            <bdi>{{ fact[1] }}</bdi>
          </dd>
        </div>
      }
    </dl>
  `,
  styles: `
    :host {
      display: block;
      overflow-wrap: anywhere;
    }
    dl > div {
      align-items: baseline;
      padding-block: 6px;
    }
    dd {
      flex: 1 1 7rem;
      text-align: end;
    }
    .v-sum dd {
      color: var(--ion-color-primary);
    }
  `,
})
export class FactListComponent {
  readonly facts = input.required<readonly Fact[]>();
  readonly endsInSum = input(false, { transform: booleanAttribute });
}
