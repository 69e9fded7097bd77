import { Component, input } from '@angular/core';

import { PolicySummaryComponent } from '../../widgets/policy-summary.component';
import type { PromptInputs } from '../prompt.types';

@Component({
  selector: 'app-prompt-policy-summary',
  imports: [PolicySummaryComponent],
  template: `<app-policy-summary [policy]="prompt().policyDetails ?? {}" />`,
})
export class PromptPolicySummaryComponent {
  readonly prompt = input.required<PromptInputs>();
}
