import { Component, computed, inject, input } from '@angular/core';

import { MoneyService } from '../../../core/language/money.service';
import { TranslatePipe } from '../../../core/translate/translate.pipe';
import type { PromptCareElement, PromptInputs } from '../prompt.types';

/** What a service costs, asks of the patient and includes. The server's HTML is cleaned as it is bound. */
@Component({
  selector: 'app-prompt-service-details',
  imports: [TranslatePipe],
  templateUrl: './service-details.component.html',
  styleUrl: './service-details.component.css',
})
export class ServiceDetailsComponent {
  readonly prompt = input.required<PromptInputs>();

  protected readonly currency = inject(MoneyService).getCurrency();

  protected readonly service = computed(() => {
    const { doctorService, careElement } = this.prompt();
    return doctorService
      ? { name: doctorService.serviceDesc, cost: doctorService.totalAmount, about: doctorService.careElement }
      : { name: careElement?.name, cost: careElement?.serviceCost, about: careElement };
  });
  protected readonly samples = computed(() => parsedOutcomeValue(this.service().about?.samples));

  protected hasParameters(about: PromptCareElement | null | undefined): boolean {
    return !!about?.hcInstructions || (!!about?.conceptDesc && about.conceptDesc !== '<html></html>');
  }

  protected showPrerequisite(about: PromptCareElement): void {
    about.isPrerequisiteAppl = true;
  }
}

function parsedOutcomeValue(list: PromptCareElement['samples']): string {
  return (list ?? []).flatMap(({ desc }) => desc || []).join(', ');
}
