import { Component, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonModalToken } from '@ionic/angular/ion-modal-token';
import { addIcons } from 'ionicons';
import { createOutline } from 'ionicons/icons';

import { TranslatePipe } from '../../../core/translate/translate.pipe';
import { DayPipe } from '../../pipes/moment';
import type { PromptInputs } from '../prompt.types';

/** The policy that ends too early, with the way to update it; or the one that has ended since a visit. */
@Component({
  selector: 'app-prompt-policy-card',
  imports: [DayPipe, IonIcon, TranslatePipe],
  template: `
    @if (prompt().policydata; as policy) {
      <div class="v-card v-row">
        <div class="v-grow">
          <p class="v-strong">{{ policy.billingGroup ?? policy.payerGroupDesc }}</p>
          <p class="v-small v-quiet">
            {{ 'frm_policy_no' | translate }}:
            <bdi>{{ isOfVisit() ? policy.policyNo || policy.payerGroupCode : policy.policyno }}</bdi>
          </p>
          <p class="v-small ends">
            {{ 'frm_ins_summary_expiry_date' | translate }}:
            <bdi class="v-number">{{ policy.insValidTo ?? policy.policyExpireDate | day }}</bdi>
          </p>
        </div>
        @if (!isOfVisit()) {
          <button
            type="button"
            class="v-icon-round"
            [attr.aria-label]="'btn_update_insurance' | translate"
            (click)="update()"
          >
            <ion-icon name="create-outline" aria-hidden="true" />
          </button>
        }
      </div>
    }
  `,
  styles: `
    .v-card {
      flex-wrap: wrap;
      margin-top: var(--v-space-4);
      padding: var(--v-space-4);
      border: 1px solid var(--ion-border-color);
    }
    .ends {
      color: var(--ion-color-warning);
    }
  `,
})
export class PolicyCardComponent {
  readonly prompt = input.required<PromptInputs>();

  protected readonly isOfVisit = computed(() => this.prompt().type === 'DRRECINSURANCEEXPIRE');

  private readonly sheet = inject(IonModalToken, { optional: true });

  constructor() {
    addIcons({ createOutline });
  }

  protected update(): void {
    void this.sheet?.dismiss('UPDATEINSURANCE');
  }
}
